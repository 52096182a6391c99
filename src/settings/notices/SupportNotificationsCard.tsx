import { useState } from 'react'
import type { SupportNotificationSettings } from '../../../records/settings'
import { getSupportNotificationSettings, saveSupportNotificationSettings } from '../../core/api'
import { translate } from '../../i18n/translate'
import { Form } from '../../ui/forms/Form'
import { SaveBar } from '../../ui/forms/SaveBar'
import { NoticeChoice } from './NoticeChoice'
import { StoredSettingsCard } from './StoredSettingsCard'

/** Whether the user gets a letter when support has answered him. */
export const SupportNotificationsCard = () => (
  <StoredSettingsCard<SupportNotificationSettings>
    title={translate('Сообщения поддержки')}
    description={translate('Личная настройка: у каждого пользователя своя.')}
    path={getSupportNotificationSettings.path()}
    blank={{ NotifySupportMessages: false }}
  >
    {(stored) => <SupportNotificationsForm stored={stored} />}
  </StoredSettingsCard>
)

function SupportNotificationsForm({ stored }: { stored: SupportNotificationSettings }) {
  const [isOn, setIsOn] = useState(stored.NotifySupportMessages)
  return (
    <Form send={() => saveSupportNotificationSettings({ NotifySupportMessages: isOn })}>
      <NoticeChoice
        label={translate('Оповещать о сообщениях поддержки')}
        hint={translate('Письмо на ваш e-mail, когда поддержка отвечает в чате. Сам ответ всегда виден в разделе «Поддержка».')}
        checked={isOn}
        onChange={setIsOn}
      />
      <SaveBar />
    </Form>
  )
}
