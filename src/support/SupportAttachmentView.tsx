import { IconFile } from '@tabler/icons-react'
import { useEffect, useState } from 'react'
import type { SupportAttachment } from '../../records/support'
import { outcomeOf } from '../core/outcomeOf'
import { fetchProtectedFile } from '../core/protectedFiles'
import { saveFile } from '../core/saveFile'
import { translate } from '../i18n/translate'
import { DocumentButton } from '../ui/buttons/DocumentButton'
import { AwaitedFile, FilePicture } from '../ui/images/FilePicture'
import { useProtectedFile } from '../ui/images/useProtectedFile'
import { formatFileSize } from './formatFileSize'

export interface AttachmentViewProps {
  attachment: SupportAttachment
  /** Gets a picture once it is here. */
  onPicture: (attachmentId: string, picture: Blob) => void
  onOpen: (attachmentId: string) => void
}

const attachmentPath = ({ Id }: SupportAttachment) => `api/support/attachments/${Id}`

export const SupportAttachmentView = (props: AttachmentViewProps) =>
  props.attachment.IsImage ? <Picture {...props} /> : <OtherFile attachment={props.attachment} />

function Picture({ attachment, onPicture, onOpen }: AttachmentViewProps) {
  const { Id, FileName: name, SizeBytes } = attachment
  const { data: file, error, reload } = useProtectedFile(attachmentPath(attachment))
  useEffect(() => {
    if (file) onPicture(Id, file)
  }, [Id, file, onPicture])

  if (!file) return <AwaitedFile failed={error !== ''} onRetry={reload} />
  return (
    <FilePicture
      file={file}
      name={name}
      title={translate('Открыть — {name} ({size})', { name, size: formatFileSize(SizeBytes) })}
      onOpen={() => onOpen(Id)}
      className="max-h-64"
    />
  )
}

/** Fetched when it is wanted: it may be a long video. */
function OtherFile({ attachment }: { attachment: SupportAttachment }) {
  const { FileName: name, SizeBytes } = attachment
  const [failure, setFailure] = useState<string | null>(null)

  async function save() {
    const { content: file } = await outcomeOf(fetchProtectedFile(attachmentPath(attachment)), '')
    if (!file) return translate('Файл недоступен')
    saveFile(file, name)
    return null
  }

  return (
    <div className="max-w-full">
      <DocumentButton icon={<IconFile />} action={save} onError={setFailure} title={name} className="max-w-full font-normal">
        <span dir="auto" className="truncate">{name}</span>
        <span className="shrink-0 text-xs text-muted">{formatFileSize(SizeBytes)}</span>
      </DocumentButton>
      {failure && (
        <p role="alert" className="mt-1 text-error-ink">
          {failure}
        </p>
      )}
    </div>
  )
}
