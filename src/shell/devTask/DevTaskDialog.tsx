import { IconCheck, IconFile } from '@tabler/icons-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { attachmentAccept } from '../../../records/attachments'
import { apiClient, offlineEnvelope } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { announce } from '../../ui/announce'
import { Button } from '../../ui/buttons/Button'
import { DialogButtons } from '../../ui/dialogs/Modal'
import { TopDialog } from '../../ui/dialogs/TopDialog'
import { ErrorBox } from '../../ui/feedback/ErrorBox'
import { FileZone } from '../../ui/forms/FileZone'
import { Form } from '../../ui/forms/Form'
import { FormField } from '../../ui/forms/FormField'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { TextField } from '../../ui/forms/TextField'
import { FileImage } from '../../ui/images/FileImage'
import { usePastedScreenshot } from '../../ui/images/usePastedScreenshot'

const maxFileBytes = 10 * 1024 * 1024

interface DevTaskDialogProps {
  open: boolean
  onClose: () => void
  /** Called once a task has been stored. */
  onCreated?: () => void
}

/** Asks on any screen what is to be improved. It lies above everything else, so that a screenshot can be pasted at once. */
export function DevTaskDialog({ open, onClose, onCreated }: DevTaskDialogProps) {
  if (!open) return null
  return (
    <TopDialog title={translate('Доработка / задача')} onClose={onClose}>
      <DevTaskForm onClose={onClose} onCreated={onCreated} />
    </TopDialog>
  )
}

/** Lives only while the dialog is open: each opening begins with empty fields. */
function DevTaskForm({ onClose, onCreated }: Omit<DevTaskDialogProps, 'open'>) {
  const [title, setTitle] = useState('')
  const [description, setDescription] = useState('')
  const [attachment, setAttachment] = useState<File | null>(null)
  const [fileError, setFileError] = useState('')
  const [sent, setSent] = useState(false)
  usePastedScreenshot(setAttachment)

  function takeFile(file: File) {
    if (file.size > maxFileBytes) {
      setFileError(translate('Файл «{name}» больше 10 МБ', { name: file.name }))
      return
    }
    setFileError('')
    setAttachment(file)
  }

  async function send() {
    setFileError('')
    const form = new FormData()
    form.append('Title', title.trim())
    form.append('Description', description.trim())
    if (attachment) form.append('attachment', attachment)
    const { Errors } = await apiClient.postForm('api/dev-tasks', form).catch(offlineEnvelope)
    if (!Errors?.length) onCreated?.()
    return { Errors: Errors?.slice(0, 1) }
  }

  if (sent) return <SentView onClose={onClose} />
  return (
    <Form send={send} failureText={translate('Ошибка сервера')} onDone={() => setSent(true)}>
      <TextField
        autoFocus
        required
        label={translate('Заголовок')}
        placeholder={translate('Кратко опишите проблему или задачу')}
        error={!title.trim() && translate('Введите заголовок')}
        value={title}
        onChange={setTitle}
      />
      <TextField
        rows={4}
        label={translate('Описание')}
        placeholder={translate('Подробное описание, шаги воспроизведения, ожидаемый результат…')}
        value={description}
        onChange={setDescription}
      />
      <FormField label={translate('Вложение (файл или скриншот из буфера — Ctrl+V)')}>
        <FileZone accept={attachmentAccept} onFile={takeFile}>
          {attachment ? <AttachmentView file={attachment} /> : translate('Перетащите файл, нажмите или вставьте скриншот (Ctrl+V)')}
        </FileZone>
        {attachment && (
          <Button variant="ghost" size="sm" className="-ms-2.75 self-start" onClick={() => setAttachment(null)}>
            {translate('Удалить вложение')}
          </Button>
        )}
      </FormField>
      {fileError && <ErrorBox>{fileError}</ErrorBox>}
      <DialogButtons>
        <Button variant="ghost" onClick={onClose}>
          {translate('Отмена')}
        </Button>
        <SubmitButton submitLabel={translate('Отправить')} busyLabel={translate('Отправка…')} telemetryId="dev-task.create" />
      </DialogButtons>
    </Form>
  )
}

/** Says that all went well, and closes the dialog by itself unless the user is quicker. */
function SentView({ onClose }: { onClose: () => void }) {
  const close = useEffectEvent(onClose)
  useEffect(() => {
    announce(translate('Задача отправлена'))
    const timer = setTimeout(() => close(), 1500)
    return () => clearTimeout(timer)
  }, [])

  return (
    <div className="flex flex-col items-center gap-4 py-8">
      <span className="flex size-14 items-center justify-center rounded-full bg-success-soft text-success-ink">
        <IconCheck size={28} stroke={2} aria-hidden />
      </span>
      <span className="text-base font-semibold">{translate('Задача отправлена')}</span>
    </div>
  )
}

const AttachmentView = ({ file }: { file: File }) => (
  <FileImage
    file={file}
    alt={file.name}
    className="max-h-40 max-w-full rounded-small object-contain"
    fallback={
      <>
        <IconFile size={20} stroke={1.75} aria-hidden />
        <span className="max-w-full wrap-anywhere text-ink">{file.name}</span>
      </>
    }
  />
)
