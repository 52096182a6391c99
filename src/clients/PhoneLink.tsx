import type { ReactNode } from 'react'

interface PhoneLinkProps {
  phone: string
  className?: string
  /** Stands before the number. */
  icon?: ReactNode
}

/** Dials the number. A phone is free text, perhaps with a name or a second number behind the first. */
export function PhoneLink({ phone, className = '', icon }: PhoneLinkProps) {
  const number = /\+?\d[\d\s()-]*/.exec(phone)?.[0].replace(/[^+\d]/g, '')
  if (!number) return phone
  return (
    <a href={`tel:${number}`} className={className}>
      {icon}
      <bdi>{phone}</bdi>
    </a>
  )
}
