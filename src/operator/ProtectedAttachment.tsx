import { IconPaperclip } from '@tabler/icons-react'
import { useState } from 'react'
import { outcomeOf } from '../core/outcomeOf'
import { apiClient } from '../core/requests'
import { saveFile } from '../core/saveFile'
import { useLoaded } from '../core/useLoaded'
import { translate } from '../i18n/translate'
import { Button, Spinner } from '../ui/buttons/Button'
import { FileImage } from '../ui/images/FileImage'
import { ImageViewer } from '../ui/images/ImageViewer'

interface FileProps {
  /** Where the back end serves the file, to those alone who may see it. */
  path: string
  name: string
}

interface PictureProps extends FileProps {
  /** The most that the picture takes, in pixels. */
  maxHeight: number
  /** The name stands under it, for a download. */
  showName?: boolean
}

/** A file that came with a message: a picture is fetched and shown at once, any other file when it is pressed. */
export const ProtectedAttachment = ({ isImage, ...file }: PictureProps & { isImage: boolean }) => (
  <div className="flex flex-col items-start gap-1.5">{isImage ? <ProtectedPicture {...file} /> : <DownloadLink {...file} />}</div>
)

const previewImageMimeTypes = ['image/png', 'image/jpeg', 'image/gif', 'image/webp', 'image/heic', 'image/heif', 'image/avif']

function ProtectedPicture({ path, name, maxHeight, showName }: PictureProps) {
  const { data: file, error, reload } = useLoaded<Blob>(path, translate('Файл недоступен'), { read: apiClient.getFile })
  const [isOpen, setIsOpen] = useState(false)

  if (error) {
    return (
      <p role="alert" className="flex flex-wrap items-center gap-x-1 text-xs text-muted">
        {translate('Файл недоступен')}
        <Button variant="ghost" size="sm" onClick={reload}>
          {translate('Повторить')}
        </Button>
      </p>
    )
  }
  // Most pictures are screenshots: this is the place that one takes.
  if (!file) return <div style={{ width: maxHeight * 1.6 }} className="aspect-16/10 max-w-full animate-pulse rounded-small bg-neutral-soft" />
  if (!previewImageMimeTypes.includes(file.type)) return <DownloadLink path={path} name={name} />

  return (
    <>
      <button
        type="button"
        title={translate('Открыть — {name}', { name })}
        onClick={() => setIsOpen(true)}
        className="max-w-full cursor-zoom-in rounded-small text-start text-accent-ink"
      >
        <FileImage
          file={file}
          alt={name}
          style={{ maxHeight }}
          className="max-w-full rounded-small border border-line"
          fallback={<FileName name={name} />}
        />
      </button>
      {showName && <DownloadLink path={path} name={name} />}
      <ImageViewer open={isOpen} images={[{ id: path, name, file }]} index={0} onIndex={() => {}} onClose={() => setIsOpen(false)} />
    </>
  )
}

function DownloadLink({ path, name }: FileProps) {
  const [state, setState] = useState<'idle' | 'fetching' | 'failed'>('idle')
  const isFetching = state === 'fetching'

  async function download() {
    setState('fetching')
    const { content: file } = await outcomeOf(apiClient.getFile(path), '')
    if (file) saveFile(toDownloadSafeBlob(file), name)
    setState(file ? 'idle' : 'failed')
  }

  return (
    <>
      <button
        type="button"
        title={translate('Скачать')}
        aria-disabled={isFetching}
        onClick={() => !isFetching && void download()}
        className="max-w-full rounded-small text-start font-medium text-accent-ink hover:underline touch:min-h-11"
      >
        <FileName name={name} isFetching={isFetching} />
      </button>
      {state === 'failed' && (
        <span role="alert" className="text-xs text-muted">
          {translate('Файл недоступен')}
        </span>
      )}
    </>
  )
}

/** Some browsers open what they should store, and a page that a stranger has sent would run as one of ours. */
const toDownloadSafeBlob = (file: Blob) => file.slice(0, file.size, 'application/octet-stream')

const FileName = ({ name, isFetching }: { name: string; isFetching?: boolean }) => (
  <span className="flex items-center gap-1.5">
    <span className="flex size-4 shrink-0 items-center justify-center">
      {isFetching ? <Spinner /> : <IconPaperclip size={16} stroke={1.75} aria-hidden />}
    </span>
    <span className="min-w-0 wrap-anywhere">{name}</span>
  </span>
)
