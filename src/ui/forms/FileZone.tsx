import type { ComponentProps, ReactNode } from 'react'
import { useFieldLinks } from './FormField'

interface FileZoneProps extends Pick<ComponentProps<'input'>, 'accept' | 'capture' | 'aria-label'> {
  onFile: (file: File) => void
  /** What to do, or the file that has been chosen. */
  children: ReactNode
}

/** Takes a file that is dropped on it, and opens the file chooser when pressed. */
export function FileZone({ onFile, children, ...rest }: FileZoneProps) {
  function take(files: FileList | null) {
    if (files?.[0]) onFile(files[0])
  }

  return (
    <div className="relative flex min-h-24 flex-col items-center justify-center gap-2 rounded-panel border border-dashed border-faint p-3 text-center text-muted hover:border-muted has-focus-visible:outline-2 has-focus-visible:outline-accent-ink">
      {children}
      <input
        {...useFieldLinks()}
        type="file"
        onChange={(event) => {
          take(event.target.files)
          // The same file can then be chosen again after it was removed.
          event.target.value = ''
        }}
        onDragOver={(event) => event.preventDefault()}
        onDrop={(event) => {
          event.preventDefault()
          take(event.dataTransfer.files)
        }}
        className="absolute inset-0 cursor-pointer opacity-0 file:cursor-pointer"
        {...rest}
      />
    </div>
  )
}
