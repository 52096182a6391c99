import { createContext, type ReactNode, useContext, useEffect, useState } from 'react'

const OpenDialogs = createContext<(count: (present: number) => number) => void>(() => {})

interface LockableFieldsProps {
  isLocked: boolean
  children: ReactNode
}

/**
 * Fields that can't be changed while they are locked, for example because a colleague has closed the order. In a narrow window
 * a dialog may stand open among them: locked with them it would have no way out, so they wait until it is closed.
 */
export function LockableFields({ isLocked, children }: LockableFieldsProps) {
  const [openDialogs, countDialogs] = useState(0)
  return (
    <fieldset disabled={isLocked && openDialogs === 0} className="min-w-0">
      <OpenDialogs value={countDialogs}>{children}</OpenDialogs>
    </fieldset>
  )
}

/** For a dialog that stands among the fields. */
export function useHoldLock(isAmongFields: boolean) {
  const countDialogs = useContext(OpenDialogs)
  useEffect(() => {
    if (!isAmongFields) return undefined
    countDialogs((present) => present + 1)
    return () => countDialogs((present) => present - 1)
  }, [isAmongFields, countDialogs])
}
