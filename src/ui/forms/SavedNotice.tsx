import { type ReactNode, useContext, useState } from 'react'
import { SuccessNotice } from '../feedback/SuccessNotice'
import { FormContext } from './FormContext'

/** Says above a form that it is stored, until it is sent again. */
export function SavedNotice({ children }: { children: ReactNode }) {
  const { isSaved, isBusy } = useContext(FormContext)!
  const [hasPlace, setHasPlace] = useState(false)
  // It keeps its place until the next outcome, or the page would move twice.
  const needsPlace = isSaved || (isBusy && hasPlace)
  if (needsPlace !== hasPlace) setHasPlace(needsPlace)

  return (
    needsPlace && (
      <SuccessNotice key={String(isSaved)} isHidden={!isSaved}>
        {children}
      </SuccessNotice>
    )
  )
}
