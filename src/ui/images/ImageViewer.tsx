import { IconChevronLeft, IconChevronRight, IconCopy, IconDownload, IconX } from '@tabler/icons-react'
import type { ComponentProps, KeyboardEvent } from 'react'
import { createPortal } from 'react-dom'
import { saveFile } from '../../core/saveFile'
import { translate } from '../../i18n/translate'
import { Button } from '../buttons/Button'
import { useDialogFocus } from '../dialogs/useDialogFocus'
import { usePassingPill } from '../feedback/usePassingPill'
import { FileImage } from './FileImage'
import { useTouchView } from './useTouchView'

interface ViewerImage {
  id: string
  name: string
  file: Blob
}

interface ImageViewerProps {
  open: boolean
  images: ViewerImage[]
  index: number
  /** Gets the index to show. */
  onIndex: (index: number) => void
  onClose: () => void
}

/** Pictures over the whole window, one at a time. */
export function ImageViewer({ open, ...viewer }: ImageViewerProps) {
  const image = viewer.images[viewer.index]
  return open && image && createPortal(<Viewer image={image} {...viewer} />, document.body)
}

function Viewer({ image, images, index, onIndex, onClose }: Omit<ImageViewerProps, 'open'> & { image: ViewerImage }) {
  const dialog = useDialogFocus(onClose)
  const { pill, say } = usePassingPill(1800)
  const hasOthers = images.length > 1

  function turn(step: 1 | -1) {
    if (hasOthers) onIndex((index + step + images.length) % images.length)
  }

  function turnByKey({ key }: KeyboardEvent) {
    if (key === 'ArrowLeft') turn(-1)
    if (key === 'ArrowRight') turn(1)
  }

  function copy() {
    copyPicture(image.file).then(
      () => say(translate('Скопировано')),
      () => say(translate('Не удалось скопировать')),
    )
  }

  return (
    <dialog
      ref={dialog}
      open
      aria-modal
      aria-label={image.name || translate('Просмотр изображения')}
      tabIndex={-1}
      onKeyDown={turnByKey}
      // Pictures are looked at in the dark, whatever the theme. The buttons name the arrow keys, so they keep their sides.
      data-theme="charcoal"
      dir="ltr"
      className="fixed inset-0 z-110 flex size-full max-h-none max-w-none flex-col bg-page text-ink outline-none"
    >
      <div className="flex items-center gap-2 p-3 ps-[max(--spacing(3),var(--safe-start))] pe-[max(--spacing(3),var(--safe-end))] pt-[max(--spacing(3),env(safe-area-inset-top))]">
        <p className="min-w-0 flex-1 truncate ps-1 font-medium">
          {hasOthers ? `${index + 1} / ${images.length}` : image.name || translate('Изображение')}
        </p>
        <RoundButton title={translate('Копировать изображение')} onClick={copy}>
          <IconCopy />
        </RoundButton>
        <RoundButton title={translate('Скачать')} onClick={() => download(image)}>
          <IconDownload />
        </RoundButton>
        <RoundButton title={translate('Закрыть (Esc)')} onClick={onClose}>
          <IconX />
        </RoundButton>
      </div>
      <Picture key={image.id} image={image} onSwipe={turn} onClose={onClose} />
      {hasOthers && (
        <div className="flex items-center justify-center gap-3 p-3 pb-[max(--spacing(3),env(safe-area-inset-bottom))]">
          <RoundButton title={translate('Предыдущее (←)')} onClick={() => turn(-1)} className={`${turnButtonPlace} left-3`}>
            <IconChevronLeft />
          </RoundButton>
          <p className="min-w-0 flex-1 truncate text-center text-muted">{image.name}</p>
          <RoundButton title={translate('Следующее (→)')} onClick={() => turn(1)} className={`${turnButtonPlace} right-3`}>
            <IconChevronRight />
          </RoundButton>
        </div>
      )}
      {pill}
    </dialog>
  )
}

/** Beside the picture; on phones, where it takes the whole width, below it. */
const turnButtonPlace = 'not-touch:absolute not-touch:inset-y-0 not-touch:my-auto'

const download = ({ file, name }: ViewerImage) => saveFile(file, name || 'image')

const RoundButton = ({ title, className = '', ...rest }: ComponentProps<'button'>) => (
  <button
    type="button"
    title={title}
    aria-label={title}
    className={`flex size-control shrink-0 items-center justify-center rounded-full bg-surface hover:bg-neutral-soft [&>svg]:size-5 [&>svg]:stroke-[1.75] ${className}`}
    {...rest}
  />
)

interface PictureProps {
  image: ViewerImage
  onSwipe: (step: 1 | -1) => void
  onClose: () => void
}

/** A click beside the picture closes the viewer. */
function Picture({ image, onSwipe, onClose }: PictureProps) {
  const { frameHandlers, pictureStyle, isWhole } = useTouchView(onSwipe)
  return (
    <div {...frameHandlers} className="relative flex min-h-0 flex-1 touch-none items-center justify-center overflow-hidden">
      <button type="button" aria-hidden tabIndex={-1} onClick={onClose} className="absolute inset-0 cursor-default" />
      <FileImage
        file={image.file}
        alt={image.name}
        draggable={false}
        style={pictureStyle}
        className={`relative max-h-[96%] max-w-[92%] ${isWhole ? 'transition-transform' : ''}`}
        fallback={
          <div className="relative flex max-w-[92%] flex-col items-center gap-4 wrap-anywhere">
            {image.name}
            <Button onClick={() => download(image)}>
              <IconDownload stroke={2} />
              {translate('Скачать')}
            </Button>
          </div>
        }
      />
    </div>
  )
}

/** The clipboard is asked at once: later, some browsers no longer see the user's click behind it. */
const copyPicture = async (file: Blob) => navigator.clipboard.write([new ClipboardItem({ 'image/png': toPng(file) })])

/** The clipboard takes no other kind of picture. */
async function toPng(file: Blob): Promise<Blob> {
  const picture = await createImageBitmap(file)
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('2d')?.drawImage(picture, 0, 0)
  return canvas.convertToBlob()
}
