/*
 * Builds links that call or write to the operator from one shared record; the plus sign is added
 * here, so phoneDigits must come without it.
 */
import { operator } from './operator'

interface ContactLinkProps {
  className?: string
}

export const PhoneLink = ({ className = '' }: ContactLinkProps) => (
  <a href={`tel:+${operator.phoneDigits}`} className={`site-link ${className}`}>
    <bdi dir="ltr">{operator.phone}</bdi>
  </a>
)

export const EmailLink = ({ className = '' }: ContactLinkProps) => (
  <a href={`mailto:${operator.email}`} className={`site-link ${className}`}>
    <bdi>{operator.email}</bdi>
  </a>
)
