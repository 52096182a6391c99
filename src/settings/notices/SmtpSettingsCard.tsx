import { useState } from 'react'
import { DEFAULT_SMTP_PORT, HIGHEST_PORT, type SmtpBody, type SmtpSettings } from '../../../records/settings'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { Notice } from '../../ui/feedback/Notice'
import { Form } from '../../ui/forms/Form'
import { FieldGroup } from '../../ui/forms/FormField'
import { SaveBar } from '../../ui/forms/SaveBar'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { Switch } from '../../ui/forms/Switch'
import { TextField } from '../../ui/forms/TextField'
import { useEditedRecord } from '../../ui/forms/useEditedRecord'
import { SheetSection } from '../../ui/SheetSection'
import { StoredSettingsCard } from './StoredSettingsCard'

const path = 'api/system-settings/smtp'

/** The mail server through which all letters of the service go, and a letter to try it out. */
export const SmtpSettingsCard = () => (
  <StoredSettingsCard<SmtpSettings>
    title="SMTP (Email)"
    description={translate('Настройте SMTP-сервер для отправки email-уведомлений.')}
    path={path}
    failureText={translate('Не удалось загрузить SMTP-настройки')}
    blank={{ Host: '', Port: DEFAULT_SMTP_PORT, UseSsl: true, Username: '', FromEmail: '', FromName: '', HasPassword: true }}
  >
    {(stored, setStored) => (
      <>
        <MailServerForm stored={stored} onSaved={setStored} />
        <div className="border-t border-line pt-5">
          <TestLetterForm />
        </div>
      </>
    )}
  </StoredSettingsCard>
)

interface MailServerFormProps {
  stored: SmtpSettings
  onSaved: (stored: SmtpSettings) => void
}

function MailServerForm({ stored, onSaved }: MailServerFormProps) {
  const { values: server, setValues: setServer, save } = useEditedRecord(stored, toBody)
  const change = (changed: Partial<SmtpBody>) => setServer({ ...server, ...changed })
  const hostSample = 'smtp.example.com'

  return (
    <Form send={() => save(() => apiClient.get<SmtpSettings>(path), (wanted) => apiClient.put<SmtpSettings>(path, wanted))} onSaved={onSaved}>
      <FieldGroup>
        <TextField
          label="SMTP Host"
          hint={translate('Например: {example}', { example: hostSample })}
          placeholder={hostSample}
          value={server.Host}
          onChange={(Host) => change({ Host })}
        />
        <TextField
          label={translate('Порт')}
          inputMode="numeric"
          placeholder="465"
          value={server.Port ? String(server.Port) : ''}
          onChange={(text) => change({ Port: Math.min(Number(text.replace(/\D/g, '')), HIGHEST_PORT) })}
        />
        <div className="sm:col-span-2">
          <Switch label={translate('Использовать SSL')} checked={server.UseSsl} onChange={(UseSsl) => change({ UseSsl })} />
        </div>
        <TextField label={translate('Логин')} placeholder="mail@example.com" value={server.Username} onChange={(Username) => change({ Username })} />
        <TextField
          type="password"
          label={translate('Пароль')}
          hint={stored.HasPassword && translate('Сохранён. Пусто — не менять')}
          placeholder={stored.HasPassword ? translate('•••••••• (сохранён)') : translate('Пароль приложения')}
          // Browsers would fill in the password with which the operator has signed in here.
          autoComplete="new-password"
          value={server.Password}
          onChange={(Password) => change({ Password })}
        />
        <TextField
          type="email"
          label={translate('Email отправителя')}
          placeholder="noreply@example.com"
          value={server.FromEmail}
          onChange={(FromEmail) => change({ FromEmail })}
        />
        <TextField label={translate('Имя отправителя')} placeholder="Velkora" value={server.FromName} onChange={(FromName) => change({ FromName })} />
      </FieldGroup>
      <SaveBar disabled={!server.Host.trim()} />
    </Form>
  )
}

const toBody = ({ HasPassword: _, ...server }: SmtpSettings): SmtpBody => ({ ...server, Password: '' })

/** Goes through the server as it is stored. */
function TestLetterForm() {
  const [receiver, setReceiver] = useState('')
  const [isSent, setIsSent] = useState(false)

  function send() {
    setIsSent(false)
    return apiClient.post(`${path}/test`, { Email: receiver.trim() })
  }

  return (
    <SheetSection title={translate('Тестовое письмо')}>
      <Form send={send} failureText={translate('Ошибка сервера')} onDone={() => setIsSent(true)}>
        <div className="flex flex-wrap items-end gap-3">
          <TextField type="email" label="Email" placeholder="ivan@example.com" className="grow sm:max-w-80" value={receiver} onChange={setReceiver} />
          <SubmitButton variant="secondary" submitLabel={translate('Отправить тест')} busyLabel={translate('Отправка…')} disabled={!receiver.trim()} />
        </div>
        {isSent && <Notice tone="success">{translate('Тестовое письмо отправлено')}</Notice>}
      </Form>
    </SheetSection>
  )
}
