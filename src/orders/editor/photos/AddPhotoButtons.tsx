import { IconPhoto, IconPlus } from '@tabler/icons-react'
import { type ComponentProps, useRef } from 'react'
import { translate } from '../../../i18n/translate'
import { Button } from '../../../ui/buttons/Button'

interface AddPhotoButtonsProps {
  /** While photos are being sent, none can be added. */
  countUnderWay: number
  onFiles: (files: File[]) => void
}

/** On phones the first opens the camera, the second finds photos taken before. */
export const AddPhotoButtons = ({ countUnderWay, onFiles }: AddPhotoButtonsProps) => (
  <div className="ms-auto flex gap-2 max-sm:w-full">
    <FileButton
      variant="dashed"
      className="max-sm:grow max-sm:px-2"
      capture="environment"
      loading={countUnderWay > 0}
      onFiles={onFiles}
      data-telemetry-id="orders.photo-add"
    >
      {countUnderWay > 0 ? (
        translate('Загрузка: {count}', { count: countUnderWay })
      ) : (
        <>
          <IconPlus stroke={2} />
          {translate('Добавить фото')}
        </>
      )}
    </FileButton>
    <FileButton
      size="icon"
      className="not-touch:hidden"
      disabled={countUnderWay > 0}
      onFiles={onFiles}
      title={translate('Прикрепить файл')}
      aria-label={translate('Прикрепить файл')}
    >
      <IconPhoto />
    </FileButton>
  </div>
)

interface FileButtonProps extends ComponentProps<typeof Button> {
  capture?: 'environment'
  onFiles: (files: File[]) => void
}

function FileButton({ capture, onFiles, ...button }: FileButtonProps) {
  const chooser = useRef<HTMLInputElement>(null)
  return (
    <>
      <Button onClick={() => chooser.current?.click()} {...button} />
      <input
        ref={chooser}
        type="file"
        accept="image/*"
        multiple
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
