import type { ComponentProps } from 'react'

interface NamedItemProps extends ComponentProps<'li'> {
  name: string | null | undefined
}

/** An entry of a list with fields or buttons. Read aloud, its name tells them from those of the other entries. */
export const NamedItem = ({ name, children, ...item }: NamedItemProps) => (
  <li {...item}>
    <fieldset aria-label={name ?? undefined} className="contents">
      {children}
    </fieldset>
  </li>
)
