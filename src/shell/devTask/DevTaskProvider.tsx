import { createContext, type ReactNode, useContext, useState } from 'react'
import { DevTaskDialog } from './DevTaskDialog'

interface DevTask {
  openDialog: () => void
}

const DevTaskContext = createContext<DevTask | null>(null)

/** Lets any screen open the dialog for a new improvement request. */
export function DevTaskProvider({ children }: { children: ReactNode }) {
  const [open, setOpen] = useState(false)

  return (
    <DevTaskContext value={{ openDialog: () => setOpen(true) }}>
      {children}
      <DevTaskDialog open={open} onClose={() => setOpen(false)} />
    </DevTaskContext>
  )
}

export function useDevTask(): DevTask {
  const devTask = useContext(DevTaskContext)
  if (!devTask) throw new Error('useDevTask must be used within DevTaskProvider')
  return devTask
}
