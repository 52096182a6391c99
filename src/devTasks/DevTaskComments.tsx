import { formatDateTime } from '../i18n/formatDate'
import { translate } from '../i18n/translate'
import { TextArea } from '../ui/forms/inputs'
import { CommentThread } from './CommentThread'

/** For the author, who writes plain text. */
export const DevTaskComments = ({ taskId }: { taskId: string }) => (
  <CommentThread
    taskId={taskId}
    formatTime={formatDateTime}
    imageClassName="max-h-[160px]"
    field={(text, onChange) => (
      <TextArea
        rows={2}
        aria-label={translate('Комментарий')}
        placeholder={translate('Написать комментарий…')}
        value={text}
        onChange={({ target }) => onChange(target.value)}
        className="min-h-0"
      />
    )}
    isBlank={(text) => !text.trim()}
    imageLabel={translate('Картинка')}
    previewClassName="max-h-[96px]"
  />
)
