import { isUndecided, type Outcome } from '../core/outcomeOf'
import { translate } from '../i18n/translate'

/** For what was still being stored when its screen was left, and wasn't stored after all. Says whether to send it once more. */
export function askAboutUnsaved(what: string, { error, status }: Pick<Outcome<unknown>, 'error' | 'status'>): boolean {
  const fault = `${translate('Не сохранено: {what}', { what })}\n${error}`
  if (isUndecided(status)) return confirm(`${fault}\n\n${translate('Отправить ещё раз?')}`)
  alert(fault)
  return false
}
