import { useState } from 'react'
import { getMySupportThread } from '../core/api'
import { useAuth } from '../core/AuthProvider'
import { useLoaded } from '../core/useLoaded'
import { translate } from '../i18n/translate'
import { usePageTitle } from '../shell/PageHeaderProvider'
import { ErrorBox } from '../ui/feedback/ErrorBox'
import { LoadedContent } from '../ui/feedback/LoadedContent'
import { emptyDraft } from './SupportComposer'
import { SupportConversation } from './SupportConversation'
import { SupportInbox } from './SupportInbox'

/** The chat with the service's support; the operator answers here. */
export function SupportPage() {
  const { isSuperAdmin } = useAuth()
  usePageTitle(translate('Поддержка'), isSuperAdmin ? translate('Обращения пользователей') : translate('Переписка с технической поддержкой'))
  return isSuperAdmin ? <SupportInbox /> : <UserSupportChat />
}

function UserSupportChat() {
  const thread = useLoaded(getMySupportThread.path(), translate('Не удалось открыть чат поддержки'))
  const draftState = useState(emptyDraft)
  const isMissing = !thread.data && !thread.pending && !thread.error
  return (
    <div data-page-fill className="flex min-h-0 grow flex-col">
      {isMissing && <ErrorBox>{translate('Чат недоступен')}</ErrorBox>}
      <LoadedContent of={thread}>
        {({ Id }) => (
          <SupportConversation
            threadId={Id}
            title={translate('Техническая поддержка')}
            subtitle={translate('Отвечаем в рабочее время')}
            draftState={draftState}
          />
        )}
      </LoadedContent>
    </div>
  )
}
