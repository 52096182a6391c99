import { IconTrash } from '@tabler/icons-react'
import { type ReactNode, useEffect } from 'react'
import type { OrderPhoto } from '../../../../records/orders'
import { translate } from '../../../i18n/translate'
import { FileImage } from '../../../ui/images/FileImage'
import { useProtectedFile } from '../../../ui/images/useProtectedFile'
import { NamedItem } from '../../../ui/lists/NamedItem'

interface PhotoTileProps {
  photo: OrderPhoto
  /** Where the back end keeps the picture. */
  path: string
  /** The picture itself, once it is here. */
  file: Blob | undefined
  /** A picture is fetched once, though the tab may be left and opened again. */
  onFetched: (photoId: string, file: Blob) => void
  onOpen: () => void
  /** Left out, the photo can't be deleted. */
  onRequestDelete?: () => void
}

export function PhotoTile({ photo, path, file, onFetched, onOpen, onRequestDelete }: PhotoTileProps) {
  const { Id, OriginalFileName: name } = photo
  const { data: fetched, error, reload } = useProtectedFile(file ? null : path)

  useEffect(() => {
    if (fetched) onFetched(Id, fetched)
  }, [Id, fetched, onFetched])

  return (
    <Tile name={name}>
      {file ? (
        <button type="button" title={name} onClick={onOpen} className="size-full cursor-zoom-in rounded-[inherit] -outline-offset-2">
          <Thumbnail file={file} name={name} />
        </button>
      ) : error ? (
        <button type="button" onClick={reload} className="size-full rounded-[inherit] p-1 text-xs -outline-offset-2">
          <span className="block text-muted">{translate('Файл недоступен')}</span>
          <span className="font-semibold text-accent-ink">{translate('Повторить')}</span>
        </button>
      ) : (
        <div className="size-full animate-pulse bg-neutral-soft" />
      )}
      {onRequestDelete && (
        <CornerButton title={translate('Удалить')} onClick={onRequestDelete}>
          <IconTrash size={16} stroke={1.75} />
        </CornerButton>
      )}
    </Tile>
  )
}

interface UploadTileProps {
  file: File
  isUnderWay: boolean
}

export const UploadTile = ({ file, isUnderWay }: UploadTileProps) => (
  <Tile name={file.name}>
    <div className="size-full opacity-40">
      <Thumbnail file={file} name={file.name} />
    </div>
    {isUnderWay && (
      <p className="absolute inset-0 m-auto size-fit animate-pulse rounded-full bg-surface px-2 py-0.5 text-xs font-medium">{translate('Загрузка…')}</p>
    )}
  </Tile>
)

const Tile = (tile: { name: string; children: ReactNode }) => (
  <NamedItem className="group relative aspect-square overflow-hidden rounded-panel border border-line bg-page" {...tile} />
)

const Thumbnail = ({ file, name }: { file: Blob; name: string }) => (
  <FileImage
    file={file}
    alt={name}
    className="size-full object-cover"
    fallback={<span dir="auto" className="line-clamp-4 p-1 text-center text-xs wrap-anywhere text-muted">{name}</span>}
  />
)

interface CornerButtonProps {
  title: string
  onClick: () => void
  children: ReactNode
}

/** With a mouse it appears under the pointer. */
const CornerButton = ({ title, ...rest }: CornerButtonProps) => (
  <button
    type="button"
    title={title}
    aria-label={title}
    className="absolute end-1 top-1 flex size-7 items-center justify-center rounded-full bg-surface text-muted opacity-0 group-hover:opacity-100 hover:text-accent-ink focus-visible:opacity-100 touch:opacity-100 touch:after:absolute touch:after:-inset-2"
    {...rest}
  />
)
