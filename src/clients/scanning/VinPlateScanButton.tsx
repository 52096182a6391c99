import { IconCamera } from '@tabler/icons-react'
import { useState } from 'react'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { DialogButtons, Modal } from '../../ui/dialogs/Modal'
import { ErrorInView } from '../../ui/feedback/ErrorInView'
import { FileZone } from '../../ui/forms/FileZone'
import { FileImage } from '../../ui/images/FileImage'
import { recognisePhoto } from './recognisePhoto'
import { findPlate, findVin } from './vinAndPlate'

interface VinPlateScanButtonProps {
  mode: 'vin' | 'plate'
  onResult: (text: string) => void
}

/** Reads a VIN or a number plate off a photo. */
export function VinPlateScanButton({ mode, onResult }: VinPlateScanButtonProps) {
  const [isOpen, setIsOpen] = useState(false)
  const title = mode === 'vin' ? translate('Сканирование VIN') : translate('Сканирование госномера')
  return (
    <>
      <Button title={title} aria-label={title} data-telemetry-id="orders.vin-scan" onClick={() => setIsOpen(true)}>
        <IconCamera stroke={2} className="max-sm:hidden" />
        {translate('Скан')}
      </Button>
      {isOpen && <ScanDialog title={title} find={mode === 'vin' ? findVin : findPlate} onResult={onResult} onClose={() => setIsOpen(false)} />}
    </>
  )
}

interface ScanDialogProps {
  title: string
  find: (recognised: string) => string | undefined
  onResult: (text: string) => void
  onClose: () => void
}

function ScanDialog({ title, find, onResult, onClose }: ScanDialogProps) {
  const [photo, setPhoto] = useState<File>()
  const [recognising, setRecognising] = useState(false)
  const [error, setError] = useState('')

  const close = () => !recognising && onClose()

  function choose(chosen: File) {
    setError('')
    setPhoto(chosen)
  }

  async function recognise(file: File) {
    setRecognising(true)
    setError('')
    try {
      const found = await recognisePhoto(file, find)
      if (found) {
        onResult(found)
        onClose()
      } else {
        setError(translate('Не распознано, попробуйте другой кадр'))
      }
    } catch {
      setError(translate('Ошибка распознавания. Попробуйте ещё раз.'))
    }
    setRecognising(false)
  }

  return (
    <Modal open onClose={close} title={title}>
      <div className="flex flex-col gap-4">
        <FileZone accept="image/*" capture="environment" aria-label={translate('Добавить фото')} onFile={choose}>
          {photo ? (
            <FileImage
              file={photo}
              alt={translate('Выбранный кадр')}
              // On a phone the photo has pushed the buttons out of view.
              onLoad={(event) => event.currentTarget.closest('dialog')?.scrollIntoView({ block: 'nearest' })}
              className="max-h-80 max-w-full rounded-small object-contain"
              fallback={<span className="max-w-full wrap-anywhere text-ink">{photo.name}</span>}
            />
          ) : (
            <>
              <IconCamera size={24} stroke={1.5} aria-hidden />
              {translate('Добавить фото')}
            </>
          )}
        </FileZone>
        {error && <ErrorInView>{error}</ErrorInView>}
      </div>
      <DialogButtons>
        <Button variant="ghost" disabled={recognising} onClick={close}>
          {translate('Отмена')}
        </Button>
        <Button variant="primary" disabled={!photo} loading={recognising} busyLabel={translate('Распознавание…')} onClick={() => photo && void recognise(photo)}>
          {translate('Распознать')}
        </Button>
      </DialogButtons>
    </Modal>
  )
}
