import { formatDateTimeSeconds } from '../i18n/formatDate'
import { translate } from '../i18n/translate'
import { CommentThread } from './CommentThread'
import { RichTextEditor } from './RichTextEditor'

/** For the operator, who writes with bold words, lists and links. */
export const OperatorComments = ({ taskId }: { taskId: string }) => (
  <CommentThread
    taskId={taskId}
    showsCount
    formatTime={formatDateTimeSeconds}
    imageClassName="max-h-[240px]"
    field={(text, onChange) => <RichTextEditor content={text} onChange={onChange} placeholder={translate('Написать комментарий...')} />}
    isBlank={(html) => !html.replace(/<[^>]*>/g, '').trim()}
    imageLabel={translate('Изображение')}
    hint={translate('Ctrl+V для скриншота')}
    previewClassName="max-h-[128px]"
  />
)
