import { IconFile, IconPaperclip, IconSend } from '@tabler/icons-react'
import { type KeyboardEvent, useContext, useState } from 'react'
import { attachmentAccept } from '../../records/attachments'
import { SUPPORT_MAX_ATTACHMENT_BYTES, type SupportMessage } from '../../records/support'
import { sendSupportMessage } from '../core/api'
import { pastedFiles } from '../core/pastedFiles'
import { translate } from '../i18n/translate'
import { Button } from '../ui/buttons/Button'
import { FileButton } from '../ui/buttons/FileButton'
import { IconButton } from '../ui/buttons/IconButton'
import { CloseIcon } from '../ui/CloseIcon'
import { ErrorBox } from '../ui/feedback/ErrorBox'
import { Form } from '../ui/forms/Form'
import { FormContext } from '../ui/forms/FormContext'
import { TextArea } from '../ui/forms/inputs'
import { FileImage } from '../ui/images/FileImage'
import { formatFileSize } from './formatFileSize'

/** The next message, as long as it isn't sent. */
export interface MessageDraft {
  text: string
  files: File[]
}

export const emptyDraft: MessageDraft = { text: '', files: [] }

/** Belongs to the page: what was written in one chat stays while another is looked at. */
export type DraftState = readonly [MessageDraft, (step: (draft: MessageDraft) => MessageDraft) => void]

export function useMessageDraft([draft, change]: DraftState) {
  const [error, setError] = useState('')

  return {
    ...draft,
    /** Why a file was not taken. */
    error,
    write: (text: string) => change((known) => ({ ...known, text })),
    addFiles(chosen: File[]) {
      const tooLarge = chosen.findLast(({ size }) => size > SUPPORT_MAX_ATTACHMENT_BYTES)
      if (tooLarge) setError(translate('Файл «{name}» больше 20 МБ', { name: tooLarge.name }))
      change((known) => ({ ...known, files: [...known.files, ...chosen.filter(({ size }) => size <= SUPPORT_MAX_ATTACHMENT_BYTES)] }))
    },
    /** What is typed or chosen while a message is being sent stays for the next. */
    remove: (sent: MessageDraft) =>
      change(({ text, files }) => ({
        text: text.startsWith(sent.text) ? text.slice(sent.text.length).trimStart() : text,
        files: files.filter((file) => !sent.files.includes(file)),
      })),
    forgetError: () => setError(''),
  }
}

interface SupportComposerProps {
  threadId: string
  draft: ReturnType<typeof useMessageDraft>
  onSent: (message: SupportMessage) => void
}

/** Where a message is written. */
export function SupportComposer({ threadId, draft, onSent }: SupportComposerProps) {
  const { text, files } = draft
  const canSend = text.trim() !== '' || files.length > 0

  async function send() {
    draft.forgetError()
    const reply = await sendSupportMessage(threadId, text.trim(), files)
    if (!reply.Errors?.length) draft.remove({ text, files })
    return reply
  }

  function answerKey(event: KeyboardEvent<HTMLTextAreaElement>) {
    if (event.key === 'Enter' && (event.ctrlKey || event.metaKey) && canSend) event.currentTarget.form?.requestSubmit()
  }

  return (
    <div className="@container border-t border-line p-3">
      <Form send={send} failureText={translate('Не удалось отправить сообщение')} onSaved={onSent}>
        {draft.error && <ErrorBox>{draft.error}</ErrorBox>}
        {files.length > 0 && (
          <ul className="flex max-h-32 flex-wrap gap-2 overflow-y-auto">
            {files.map((file, place) => (
              <PendingAttachmentChip key={`${place} ${file.name}`} file={file} onRemove={() => draft.remove({ text: '', files: [file] })} />
            ))}
          </ul>
        )}
        {/* Where it is narrow, both buttons stand beside the field, one above the other: side by side they would leave it no room. */}
        <div className="grid grid-cols-[minmax(0,1fr)_auto] items-end gap-2 @sm:grid-cols-[auto_minmax(0,1fr)_auto]">
          <FileButton
            size="icon"
            variant="ghost"
            multiple
            accept={attachmentAccept}
            onFiles={draft.addFiles}
            title={translate('Прикрепить файл')}
            aria-label={translate('Прикрепить файл')}
            className="@max-sm:col-start-2"
          >
            <IconPaperclip />
          </FileButton>
          <TextArea
            rows={2}
            value={text}
            onChange={({ target }) => draft.write(target.value)}
            onKeyDown={answerKey}
            onPaste={(event) => {
              const pasted = pastedFiles(event.clipboardData)
              if (!pasted.length) return
              event.preventDefault()
              draft.addFiles(pasted)
            }}
            placeholder={translate('Сообщение… Ctrl+Enter — отправить')}
            aria-label={translate('Сообщение… Ctrl+Enter — отправить')}
            className="min-h-0 resize-none @max-sm:col-start-1 @max-sm:row-span-2 @max-sm:row-start-1 @max-sm:h-full"
          />
          <SendButton disabled={!canSend} />
        </div>
      </Form>
    </div>
  )
}

function SendButton({ disabled }: { disabled: boolean }) {
  const isSending = useContext(FormContext)?.isBusy
  return (
    <Button
      type="submit"
      variant="primary"
      icon={<IconSend stroke={2} className="rtl:-scale-x-100" />}
      loading={isSending}
      disabled={disabled}
      // The text field keeps the focus, and a phone its keyboard.
      onMouseDown={(event) => event.preventDefault()}
      data-telemetry-id="support.send"
      className="@max-sm:col-start-2 @max-sm:size-control @max-sm:px-0"
    >
      <span className="@max-sm:sr-only">{translate('Отправить')}</span>
    </Button>
  )
}

const PendingAttachmentChip = ({ file, onRemove }: { file: File; onRemove: () => void }) => (
  <li title={file.name} className="flex max-w-60 min-w-0 items-center gap-2 rounded-small border border-line bg-page p-1 ps-2">
    <FileImage
      file={file}
      alt=""
      className="-ms-1 size-10 shrink-0 rounded-small object-cover"
      fallback={<IconFile size={20} stroke={1.75} aria-hidden className="shrink-0 text-muted" />}
    />
    <span className="min-w-0">
      <span dir="auto" className="block truncate">{file.name}</span>
      <span className="block text-xs text-muted">{formatFileSize(file.size)}</span>
    </span>
    <IconButton title={translate('Убрать')} onClick={onRemove} className="size-6">
      <CloseIcon size={12} />
    </IconButton>
  </li>
)
