import type { ReactNode } from 'react'
import { breakable } from '../i18n/withSoftHyphens'
import { Kicker } from '../ui/Card'

interface SiteSectionProps {
  children: ReactNode
  className?: string
  /** The largest width in pixels. */
  width?: number
}

/** One part of a public page. Whatever follows another one drops its own upper space with `pt-0`. */
export function SiteSection({ children, className = '', width }: SiteSectionProps) {
  return (
    <section className={`site-width py-14 ${className}`} style={width ? { maxWidth: width } : undefined}>
      {children}
    </section>
  )
}

interface SitePageHeadingProps {
  kicker: string
  title: string
  lead: string
}

/** Opens a public page. */
export function SitePageHeading({ kicker, title, lead }: SitePageHeadingProps) {
  return (
    <div className="max-w-[70ch]">
      <Kicker>{kicker}</Kicker>
      <h1 className="site-title mt-3">{breakable(title, 14)}</h1>
      <p className="mt-4 text-lg">{lead}</p>
    </div>
  )
}

export const SiteHeading = ({ className = '', children }: { className?: string; children: string }) => (
  <h2 className={`site-heading ${className}`}>{breakable(children, 14)}</h2>
)

/** Heads a section: what it is about, and a caption at the end of the line. */
export function SiteHeadingRow({ title, kicker }: { title: string; kicker?: string }) {
  return (
    <div className="mb-6 flex flex-wrap items-baseline justify-between gap-x-6 gap-y-2 border-b border-line pb-3">
      <SiteHeading>{title}</SiteHeading>
      {kicker && <Kicker>{kicker}</Kicker>}
    </div>
  )
}
