import type { ReactNode } from 'react'
import { bringIntoView } from '../../ui/bringIntoView'
import { ErrorBox } from '../../ui/ErrorBox'

/** Stands above the buttons of a long form, and comes into view: the form may have been sent from its first field. */
export const FormError = ({ children }: { children: ReactNode }) => (
  <div ref={bringIntoView} className="scroll-mb-32">
    <ErrorBox>{children}</ErrorBox>
  </div>
)
