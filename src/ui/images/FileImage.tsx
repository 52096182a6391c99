import { type ComponentProps, type ReactNode, useCallback, useState } from 'react'

interface FileImageProps extends Omit<ComponentProps<'img'>, 'src' | 'ref' | 'onError'> {
  file: Blob
  alt: string
  /** Takes the place of what is no picture, and of one that the browser can't draw, as most can't those of an iPhone. */
  fallback: ReactNode
}

/** A picture that the page holds as a file. */
export function FileImage({ file, alt, fallback, ...rest }: FileImageProps) {
  const [unreadable, setUnreadable] = useState<Blob>()
  const draw = useCallback(
    (image: HTMLImageElement) => {
      image.src = URL.createObjectURL(file)
      return () => URL.revokeObjectURL(image.src)
    },
    [file],
  )
  if (!file.type.startsWith('image/') || file === unreadable) return fallback
  return <img ref={draw} alt={alt} onError={() => setUnreadable(file)} {...rest} />
}
