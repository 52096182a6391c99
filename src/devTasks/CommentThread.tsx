import { IconPhoto } from '@tabler/icons-react'
import { type ReactNode, useState } from 'react'
import { imageAccept } from '../../records/attachments'
import type { DevTaskComment } from '../../records/devTasks'
import { putLast } from '../core/putLast'
import { apiClient } from '../core/requests'
import { useLoaded } from '../core/useLoaded'
import { translate } from '../i18n/translate'
import { announce } from '../ui/announce'
import { FileButton } from '../ui/buttons/FileButton'
import { IconButton } from '../ui/buttons/IconButton'
import { Kicker } from '../ui/Card'
import { CloseIcon } from '../ui/CloseIcon'
import { LoadedContent } from '../ui/feedback/LoadedContent'
import { Skeleton } from '../ui/feedback/Skeleton'
import { Form } from '../ui/forms/Form'
import { SubmitButton } from '../ui/forms/SubmitButton'
import { FileImage } from '../ui/images/FileImage'
import { usePastedScreenshot } from '../ui/images/usePastedScreenshot'
import { ProtectedAttachment } from './ProtectedAttachment'
import { SanitizedRichText } from './SanitizedRichText'

interface ComposerProps {
  /** Where a comment is written. */
  field: (text: string, onChange: (text: string) => void) => ReactNode
  isBlank: (text: string) => boolean
  imageLabel: string
  /** Stands beside the buttons. */
  hint?: string
  /** How high the chosen picture may be shown. */
  previewClassName: string
}

interface CommentThreadProps extends ComposerProps {
  taskId: string
  showsCount?: boolean
  formatTime: (moment: string) => string
  /** How high the pictures of comments may be shown. */
  imageClassName: string
}

/** What the author of a task and the operator write to each other. */
export function CommentThread({ taskId, showsCount, formatTime, imageClassName, ...composer }: CommentThreadProps) {
  const path = `api/dev-tasks/${taskId}/comments`
  const comments = useLoaded<DevTaskComment[]>(path, translate('Не удалось загрузить переписку'))

  function show(sent: DevTaskComment) {
    comments.setData((known) => putLast(known, sent))
    // The other side may have written, too.
    comments.reload()
  }

  return (
    <section className="flex flex-col gap-4">
      <Kicker>{[translate('Комментарии'), showsCount && comments.data?.length].filter(Boolean).join(' · ')}</Kicker>
      <LoadedContent of={comments} skeleton={<Skeleton rows={1} />}>
        {(loaded) => (
          <ul className="flex flex-col gap-4">
            {loaded.length === 0 && <li className="text-center text-muted">{translate('Комментариев пока нет')}</li>}
            {loaded.map((comment) => (
              <li key={comment.Id} className="flex flex-col gap-1">
                <div className="flex flex-wrap items-baseline justify-between gap-x-3">
                  <span className="min-w-0 font-medium wrap-anywhere">{comment.UserDisplayName || comment.UserEmail}</span>
                  <bdi className="text-xs text-muted">{formatTime(comment.CreatedAt)}</bdi>
                </div>
                <SanitizedRichText text={comment.Text} />
                {comment.HasImage && (
                  <ProtectedAttachment path={`api/dev-tasks/comments/${comment.Id}/image`} name={comment.ImageName ?? 'image'} className={imageClassName} />
                )}
              </li>
            ))}
          </ul>
        )}
      </LoadedContent>
      <Composer path={path} onSent={show} {...composer} />
    </section>
  )
}

function Composer({ path, onSent, field, isBlank, imageLabel, hint, previewClassName }: ComposerProps & { path: string; onSent: (comment: DevTaskComment) => void }) {
  const [text, setText] = useState('')
  const [image, setImage] = useState<File | null>(null)
  usePastedScreenshot((screenshot) => {
    // An open dialog takes the pasted picture itself.
    if (!document.documentElement.hasAttribute('data-dialog-open')) setImage(screenshot)
  })

  function send() {
    const form = new FormData()
    form.append('text', text.trim())
    if (image) form.append('image', image)
    return apiClient.postForm<DevTaskComment>(path, form)
  }

  function takeIn(sent: DevTaskComment) {
    onSent(sent)
    announce(translate('Сохранено'))
    // What was written or chosen since stays.
    setText((present) => (present === text ? '' : present))
    setImage((present) => (present === image ? null : present))
  }

  return (
    <Form send={send} failureText={translate('Не удалось отправить комментарий. Проверьте интернет и попробуйте ещё раз.')} onSaved={takeIn}>
      {field(text, setText)}
      <div className="flex flex-wrap items-center gap-2">
        <FileButton size="sm" accept={imageAccept} onFiles={([file]) => file && setImage(file)}>
          <IconPhoto />
          {imageLabel}
        </FileButton>
        {image ? (
          <span className="flex min-w-0 items-center gap-1 text-xs">
            <span dir="auto" className="truncate">{image.name}</span>
            <IconButton title={translate('Убрать')} onClick={() => setImage(null)}>
              <CloseIcon size={12} />
            </IconButton>
          </span>
        ) : (
          hint && <span className="text-xs text-muted touch:hidden">{hint}</span>
        )}
        <SubmitButton className="ms-auto max-sm:grow" submitLabel={translate('Отправить')} busyLabel={translate('Отправка…')} disabled={isBlank(text)} />
      </div>
      {image && <FileImage file={image} alt="preview" className={`max-w-full self-start rounded-small ${previewClassName}`} fallback={null} />}
    </Form>
  )
}
