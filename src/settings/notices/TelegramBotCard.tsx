import { useState } from 'react'
import type { TelegramSettings } from '../../../records/settings'
import { apiClient } from '../../core/requests'
import { translate, translateRich } from '../../i18n/translate'
import { Notice } from '../../ui/feedback/Notice'
import { Form } from '../../ui/forms/Form'
import { SaveBar } from '../../ui/forms/SaveBar'
import { TextField } from '../../ui/forms/TextField'
import { StoredSettingsCard } from './StoredSettingsCard'
import { TryOutButton } from './TryOutButton'

interface TelegramBotCardProps {
  /** Under which the back end keeps the bot: the account's own or the service's. */
  prefix: 'api/account-settings' | 'api/system-settings'
}

/** The bot that passes notices on to a chat. */
export const TelegramBotCard = ({ prefix }: TelegramBotCardProps) => (
  <StoredSettingsCard<TelegramSettings>
    title={translate('Telegram-бот')}
    description={translate('Настройте бота для отправки уведомлений в Telegram.')}
    path={`${prefix}/telegram`}
    blank={{ HasBotToken: false, BotUsername: null, ChatId: null }}
  >
    {(bot, setBot) => (
      <>
        <BotTokenForm path={`${prefix}/telegram`} hasToken={bot.HasBotToken} onSaved={setBot} />
        {bot.BotUsername && <BotStatus prefix={prefix} name={bot.BotUsername} chatId={bot.ChatId} onChecked={setBot} />}
      </>
    )}
  </StoredSettingsCard>
)

interface BotTokenFormProps {
  path: string
  hasToken: boolean
  onSaved: (bot: TelegramSettings) => void
}

function BotTokenForm({ path, hasToken, onSaved }: BotTokenFormProps) {
  const [token, setToken] = useState('')

  function takeStored(bot: TelegramSettings) {
    onSaved(bot)
    // Another one may have been typed meanwhile.
    setToken((typed) => (typed === token ? '' : typed))
  }

  return (
    <Form send={() => apiClient.put<TelegramSettings>(path, { BotToken: token.trim() })} onSaved={takeStored}>
      <TextField
        type="password"
        label="Bot Token"
        hint={hasToken ? translate('Токен сохранён. Чтобы заменить бота, вставьте новый токен') : translate('Получите у @BotFather в Telegram (команда /newbot)')}
        placeholder={hasToken ? translate('•••••••• (сохранён)') : '123456789:AAExample-Token'}
        // Browsers would fill in the password with which the user has signed in here.
        autoComplete="new-password"
        value={token}
        onChange={setToken}
      />
      <SaveBar submitLabel={translate('Сохранить токен')} busyLabel={translate('Проверка…')} disabled={!token.trim()} />
    </Form>
  )
}

interface BotStatusProps extends TelegramBotCardProps {
  name: string
  /** Null until somebody has written to the bot. */
  chatId: string | null
  onChecked: (bot: TelegramSettings) => void
}

function BotStatus({ prefix, name, chatId, onChecked }: BotStatusProps) {
  const bold = (text: string) => <bdi className="font-semibold">{text}</bdi>
  const link = (text: string) => (
    <a href={`https://t.me/${name}`} target="_blank" rel="noopener noreferrer" className="font-semibold underline">
      <bdi>{text}</bdi>
    </a>
  )
  return (
    <>
      {chatId ? (
        <Notice tone="success">{translateRich('Бот <0>@{bot}</0> подключён (chat: {chat})', { 0: bold }, { bot: name, chat: chatId })}</Notice>
      ) : (
        <Notice>
          <p>{translateRich('Бот <0>@{bot}</0> — ожидает подключения', { 0: bold }, { bot: name })}</p>
          <p className="mt-1">{translateRich('Напишите любое сообщение боту <0>@{bot}</0>, затем нажмите кнопку ниже.', { 0: link }, { bot: name })}</p>
        </Notice>
      )}
      {chatId ? (
        <TryOutButton
          path={`${prefix}/telegram/test`}
          busyLabel={translate('Отправка…')}
          failureText={translate('Ошибка сервера')}
          successText={translate('Тестовое сообщение отправлено')}
        >
          {translate('Отправить тест')}
        </TryOutButton>
      ) : (
        <TryOutButton<TelegramSettings>
          path={`${prefix}/telegram/${prefix === 'api/system-settings' ? 'check-updates' : 'check'}`}
          busyLabel={translate('Проверка…')}
          failureText={translate('Ошибка сервера. Попробуйте ещё раз.')}
          onAnswer={onChecked}
        >
          {translate('Проверить подключение')}
        </TryOutButton>
      )}
    </>
  )
}
