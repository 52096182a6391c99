import { type ComponentProps, useRef } from 'react'
import { Button } from './Button'

interface FileButtonProps extends ComponentProps<typeof Button>, Pick<ComponentProps<'input'>, 'accept' | 'multiple' | 'capture'> {
  onFiles: (files: File[]) => void
}

/** Opens the file chooser; on phones with `capture` the camera. */
export function FileButton({ accept, multiple, capture, onFiles, ...button }: FileButtonProps) {
  const chooser = useRef<HTMLInputElement>(null)
  return (
    <>
      <Button onClick={() => chooser.current?.click()} {...button} />
      <input
        ref={chooser}
        type="file"
        accept={accept}
        multiple={multiple}
        capture={capture}
        hidden
        onChange={({ target }) => {
          onFiles([...(target.files ?? [])])
          // The same file can then be chosen again.
          target.value = ''
        }}
      />
    </>
  )
}
