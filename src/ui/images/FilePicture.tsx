import { useState } from 'react'
import { translate } from '../../i18n/translate'
import { Button } from '../buttons/Button'
import { FileImage } from './FileImage'

interface FilePictureProps {
  file: Blob
  name: string
  /** Says what a click does. */
  title?: string
  /** Shows the picture in an `ImageViewer`, where it can be saved too. */
  onOpen: () => void
  /** How high it may become. */
  className: string
}

/** A picture among other things. One that the browser can't draw is there by its name. */
export function FilePicture({ file, name, title = translate('Открыть — {name}', { name }), onOpen, className }: FilePictureProps) {
  const [isDrawn, setIsDrawn] = useState(false)
  return (
    <button
      type="button"
      title={title}
      aria-label={title}
      onClick={onOpen}
      // Until it is drawn a picture has no height, and all below would jump up and down again.
      className={`block w-fit max-w-full cursor-zoom-in rounded-panel text-start ${isDrawn ? '' : 'has-[img]:min-h-32'}`}
    >
      <FileImage
        file={file}
        alt={name}
        onLoad={() => setIsDrawn(true)}
        className={`max-w-full rounded-[inherit] ${className}`}
        fallback={<span className="text-accent-ink underline wrap-anywhere">{name}</span>}
      />
    </button>
  )
}

interface AwaitedFileProps {
  failed: boolean
  onRetry: () => void
}

/** Holds the place of a file that is still to come. */
export const AwaitedFile = ({ failed, onRetry }: AwaitedFileProps) =>
  failed ? (
    <p className="flex flex-wrap items-center gap-x-1 text-muted">
      {translate('Файл недоступен')}
      <Button size="sm" variant="ghost" onClick={onRetry}>
        {translate('Повторить')}
      </Button>
    </p>
  ) : (
    <div className="h-32 w-48 max-w-full animate-pulse rounded-panel bg-neutral-mid" />
  )
