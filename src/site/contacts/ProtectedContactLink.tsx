import type { ClipboardEvent, CSSProperties, MouseEvent } from 'react'

type ProtectedContactLinkProps = { className?: string } & (
  | { kind: 'email'; user: string; domain: string }
  /** Digits with the country's code first; the other parts are for people. */
  | { kind: 'phone'; digitParts: string[]; displayParts: string[] }
)

const noSelectStyle: CSSProperties = { userSelect: 'none', WebkitUserSelect: 'none', MozUserSelect: 'none', WebkitTouchCallout: 'default' }

const prevent = (event: ClipboardEvent | MouseEvent) => event.preventDefault()

/** Good for writing and calling alone: who collects addresses can neither copy it nor find it whole in the code. */
export function ProtectedContactLink({ className = 'hover:text-accent-ink', ...contact }: ProtectedContactLinkProps) {
  const text = contact.kind === 'email' ? `${contact.user}@${contact.domain}` : contact.displayParts.join(' ')
  const address = contact.kind === 'email' ? `mailto:${text}` : `tel:+${contact.digitParts.join('')}`
  return (
    <a href={address} className={className} style={noSelectStyle} onCopy={prevent} onCut={prevent} onContextMenu={prevent}>
      <bdi dir="ltr">{text}</bdi>
    </a>
  )
}
