import { markForTranslation, translate } from '../../i18n/translate'

/* Many agents name several: the first that is found counts. */
const systems = [
  ['iPhone', 'iOS'],
  ['iPad', 'iOS'],
  ['Android', 'Android'],
  ['Windows', 'Windows'],
  ['Mac OS X', 'macOS'],
  ['Macintosh', 'macOS'],
  ['Linux', 'Linux'],
] as const
const browsers = [
  ['YaBrowser/', markForTranslation('Яндекс Браузер')],
  ['Edg/', 'Edge'],
  ['OPR/', 'Opera'],
  ['Firefox/', 'Firefox'],
  ['Chrome/', 'Chrome'],
  ['Safari/', 'Safari'],
] as const

/** What a user recognises his device by. */
export function describeUserAgent(agent: string | null): string {
  if (!agent) return translate('Неизвестное устройство')
  const find = (names: readonly (readonly [string, string])[]) => names.find(([mark]) => agent.includes(mark))?.[1]
  const browser = find(browsers)
  return [browser && translate(browser), find(systems)].filter(Boolean).join(' · ') || agent.slice(0, 60)
}
