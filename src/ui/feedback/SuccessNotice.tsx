import type { ReactNode } from 'react'
import { Notice } from './Notice'

interface SuccessNoticeProps {
  /** Only its place is there. */
  isHidden?: boolean
  children: ReactNode
}

/** Stands above a card to tell what is stored. Whoever has scrolled away from there sees it for a moment, too. */
export const SuccessNotice = ({ isHidden, children }: SuccessNoticeProps) => (
  <div className={isHidden ? 'invisible' : 'seen-for-a-moment'}>
    <Notice tone="success" isSilent={isHidden}>
      {children}
    </Notice>
  </div>
)
