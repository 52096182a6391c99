import { IconPhoto, IconPlus } from '@tabler/icons-react'
import { translate } from '../../../i18n/translate'
import { FileButton } from '../../../ui/buttons/FileButton'

interface AddPhotoButtonsProps {
  /** While photos are being sent, none can be added. */
  countUnderWay: number
  onFiles: (files: File[]) => void
}

/** On phones the first opens the camera, the second finds photos taken before. */
export const AddPhotoButtons = ({ countUnderWay, onFiles }: AddPhotoButtonsProps) => (
  <div className="ms-auto flex gap-2 max-sm:w-full">
    <FileButton
      accept="image/*"
      multiple
      variant="dashed"
      className="min-w-0 max-sm:shrink max-sm:grow max-sm:px-2"
      capture="environment"
      icon={<IconPlus stroke={2} />}
      loading={countUnderWay > 0}
      busyLabel={translate('Загрузка: {count}', { count: countUnderWay })}
      onFiles={onFiles}
      data-telemetry-id="orders.photo-add"
    >
      {translate('Добавить фото')}
    </FileButton>
    <FileButton
      accept="image/*"
      multiple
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
