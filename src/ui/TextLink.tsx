import type { ReactNode } from 'react'
import { Link } from 'react-router'

/** A link in a sentence or beside a form. */
export const TextLink = ({ to, children }: { to: string; children: ReactNode }) => (
  <Link to={to} className="text-target font-semibold text-accent-ink hover:underline">
    {children}
  </Link>
)
