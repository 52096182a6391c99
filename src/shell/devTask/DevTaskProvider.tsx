import { createContext, type ReactNode, useContext, useState } from 'react'
import { DevTaskDialog } from './DevTaskDialog'

interface DevTask {
  openDialog: () => void
  /** How many tasks have been filed with it: a list of them is out of date when this changes. */
  filedCount: number
}

const DevTaskContext = createContext<DevTask | null>(null)

/** Lets any screen open the dialog for a new task. */
export function DevTaskProvider({ children }: { children: ReactNode }) {
  const [open, setOpen] = useState(false)
  const [filedCount, setFiledCount] = useState(0)

  return (
    <DevTaskContext value={{ openDialog: () => setOpen(true), filedCount }}>
      {children}
      <DevTaskDialog open={open} onClose={() => setOpen(false)} onCreated={() => setFiledCount((count) => count + 1)} />
    </DevTaskContext>
  )
}

export function useDevTask(): DevTask {
  const devTask = useContext(DevTaskContext)
  if (!devTask) throw new Error('useDevTask must be used within DevTaskProvider')
  return devTask
}
