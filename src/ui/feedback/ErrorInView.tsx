import type { ReactNode } from 'react'
import { bringIntoView } from '../bringIntoView'
import { ErrorBox } from './ErrorBox'

/** Comes into view: the button that was pressed may be far away, in a long form or on a phone. */
export const ErrorInView = ({ children }: { children: ReactNode }) => (
  <div ref={bringIntoView} className="scroll-my-4">
    <ErrorBox className="whitespace-pre-line">{children}</ErrorBox>
  </div>
)
