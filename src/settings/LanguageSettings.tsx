/*
 * Shows a tile for each language and stores a click with the account if there is a path for it,
 * otherwise in the browser alone. pick lets one save run at a time and keeps the progress and the
 * error; save goes from the back end to the profile, then to the marked tile and last to the
 * interface. A refusal therefore leaves everything as it was, while a language whose texts fail to
 * load is stored but not shown.
 */
import { IconCheck } from '@tabler/icons-react'
import { useRef, useState } from 'react'
import type { AccountLanguageSetting } from '../../records/settings'
import { accountPath } from '../core/accountPath'
import { useAuth } from '../core/AuthProvider'
import { apiClient, offlineEnvelope } from '../core/requests'
import { changeProfile } from '../core/session'
import { useLoaded } from '../core/useLoaded'
import { languages, setLanguage, useLanguage } from '../i18n/languages'
import { translate } from '../i18n/translate'
import { ErrorBox } from '../ui/feedback/ErrorBox'
import { ChoiceTile } from './ChoiceTile'
import { SettingsCard } from './SettingsCard'

/** The language of everybody in the account; the operator, who has none, chooses for his browser alone. */
export function LanguageSettings() {
  const { user, isSuperAdmin, isImpersonating } = useAuth()
  const path = !isSuperAdmin && user?.AccountId ? `${accountPath(user.AccountId)}/language` : null
  const stored = useLoaded<AccountLanguageSetting>(path, translate('Не удалось загрузить настройки'))
  const shownLanguage = useLanguage()
  // Empty until a save is accepted; from then on it outranks the loaded setting, which may still
  // hold the old language.
  const [picked, setPicked] = useState('')
  // The code being saved, or empty. It also tells which tile shows the progress text.
  const [saving, setSaving] = useState('')
  const [error, setError] = useState('')
  // React sets it to null when the card leaves the screen, and save relies on that.
  const list = useRef<HTMLDivElement>(null)
  // With 'kk' loaded and 'ru' on screen, 'kk' is marked; after 'en' is accepted, 'en' is. Until a
  // setting is loaded the shown language stands in.
  const selected = picked || stored.data?.Language || shownLanguage

  async function pick(code: string) {
    // aria-disabled doesn't stop clicks, so this line is what prevents a second save.
    if (saving) return
    setError('')
    setSaving(code)
    // save turns a refusal or a failed load into a text instead of throwing, so the next line
    // still runs and frees the tiles.
    setError(await save(code))
    setSaving('')
  }

  /** Returns what has gone wrong. */
  async function save(code: string) {
    if (path) {
      const { Content, Errors } = await apiClient.put<AccountLanguageSetting>(path, { Language: code }).catch(offlineEnvelope)
      if (!Content || Errors?.length) return Errors?.[0] || translate('Не удалось сохранить язык')
      // The user is on another screen by now. A new language draws all screens anew, and he would lose what he has typed there.
      if (!list.current) return ''
      changeProfile({ AccountLanguage: code })
    }
    // Comes before the texts are loaded: if that fails, the tile still marks what has been stored.
    setPicked(code)
    try {
      // What the operator chooses for a shop isn't meant for his own browser.
      await setLanguage(code, { persist: !isImpersonating })
      return ''
    } catch {
      return translate('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')
    }
  }

  return (
    <SettingsCard
      title={translate('Язык интерфейса')}
      description={
        path
          ? translate(
              'Язык применяется ко всем пользователям аккаунта при следующем входе. Печатные документы (заказ-наряд, акты, счёт, договор) остаются на русском.',
            )
          : translate('Язык интерфейса для этого браузера. Печатные документы остаются на русском.')
      }
      wide
    >
      {error && <ErrorBox>{error}</ErrorBox>}
      <div ref={list} className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,12rem),1fr))] gap-2">
        {languages.map(({ code, name, dir }) => (
          <ChoiceTile
            key={code}
            lang={code}
            dir={dir}
            chosen={code === selected}
            aria-disabled={saving !== ''}
            onClick={() => void pick(code)}
            className="flex min-h-control items-center justify-between gap-2 py-1.5"
          >
            <span className="truncate font-medium">{name}</span>
            <span className="shrink-0 text-xs text-muted">
              {code === saving && translate('Сохраняем…')}
              {code !== saving && (code === selected ? <IconCheck size={18} stroke={2} aria-hidden className="text-accent-ink" /> : code.toUpperCase())}
            </span>
          </ChoiceTile>
        ))}
      </div>
      {path && !saving && selected !== shownLanguage && (
        <p className="text-muted">{translate('Сейчас интерфейс показан на другом языке — он сменится после сохранения.')}</p>
      )}
    </SettingsCard>
  )
}
