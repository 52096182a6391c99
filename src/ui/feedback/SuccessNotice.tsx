import type { ReactNode } from 'react'
import { Notice } from './Notice'

interface SuccessNoticeProps {
  /** Only its place is there. */
  isHidden?: boolean
  /** What led to it has been read aloud already. */
  isSilent?: boolean
  children: ReactNode
}

/** Stands above a card to tell what is stored. Whoever has scrolled away from there sees it for a moment, too. */
export const SuccessNotice = ({ isHidden, isSilent = isHidden, children }: SuccessNoticeProps) => (
  <div className={isHidden ? 'invisible' : 'seen-for-a-moment'}>
    <Notice tone="success" isSilent={isSilent}>
      {children}
    </Notice>
  </div>
)
