import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { currentLanguage, currentLocale, localizedPath, setLanguage, splitLanguagePrefix, withLanguagePrefix } from './languages'
import { provideSlowTables, provideTable, provideTables } from './provideTables'
import { localeTableLoaders, serverMessageLoaders } from './tableLoaders'
import { translate, translateServerMessage } from './translate'
import { detectLang, getStoredLanguage, persistLanguage } from './visitorLanguage'

function closedStorage(): never {
  throw new DOMException('closed', 'SecurityError')
}

beforeEach(() => {
  localStorage.clear()
  document.cookie = 'lang=; path=/; max-age=0'
})

afterEach(async () => {
  vi.restoreAllMocks()
  await setLanguage('ru')
})

describe('setLanguage', () => {
  it('switches texts, formats and the direction of the page together', async () => {
    provideTables('ar', { 'Закрыть': 'إغلاق' })
    await setLanguage('ar')
    expect([translate('Закрыть'), currentLocale(), document.documentElement.lang, document.documentElement.dir]).toEqual([
      'إغلاق', 'ar', 'ar', 'rtl',
    ])
    expect(getStoredLanguage()).toBeUndefined()

    await setLanguage('xx', { persist: true })
    expect([translate('Закрыть'), currentLocale(), document.documentElement.lang, document.documentElement.dir]).toEqual([
      'Закрыть', 'ru-RU', 'ru', 'ltr',
    ])
    expect(getStoredLanguage()).toBe('ru')
  })

  it('keeps the language in force while a table is missing, and tries again when asked again', async () => {
    provideTables('hy', { 'Закрыть': 'Փակել' })
    const site = './locales/hy/site.json'
    const { [site]: loadSite } = localeTableLoaders
    delete localeTableLoaders[site]

    await expect(setLanguage('hy', { persist: true })).rejects.toThrow(site)
    expect([currentLanguage(), translate('Закрыть'), document.documentElement.lang]).toEqual(['ru', 'Закрыть', 'ru'])
    expect(getStoredLanguage()).toBe('hy')

    localeTableLoaders[site] = loadSite!
    await setLanguage('hy')
    expect(translate('Закрыть')).toBe('Փակել')
  })

  it('ends in the language asked for last, whichever arrives first', async () => {
    provideTables('fr')
    const finishGerman = provideSlowTables('de')

    const german = setLanguage('de')
    await setLanguage('fr')
    finishGerman()
    await german
    expect(currentLanguage()).toBe('fr')
  })

  it('lets the later table win, and works without the catalogue of server messages', async () => {
    serverMessageLoaders['./server-errors.json'] = () => Promise.reject(new Error('offline'))
    provideTables('es', { 'Имя': 'Nombre (común)', 'Не найден': 'No encontrado' })
    provideTable('es', 'site', { 'Имя': 'Nombre' })
    await setLanguage('es')
    expect([translate('Имя'), translateServerMessage('Не найден')]).toEqual(['Nombre', 'No encontrado'])
  })
})

describe('the stored choice', () => {
  it('is kept in storage and in a cookie, each good without the other', () => {
    persistLanguage('kk')
    expect([localStorage.getItem('velkora_lang'), document.cookie]).toEqual(['kk', 'lang=kk'])
    persistLanguage('xx')
    localStorage.clear()
    expect(getStoredLanguage()).toBe('kk')

    vi.spyOn(Storage.prototype, 'getItem').mockImplementation(closedStorage)
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(closedStorage)
    persistLanguage('de')
    expect(getStoredLanguage()).toBe('de')
  })

  it('counts only when we speak the language', () => {
    localStorage.setItem('velkora_lang', 'xx')
    expect(getStoredLanguage()).toBeUndefined()
    document.cookie = 'lang=english; path=/'
    expect(getStoredLanguage()).toBeUndefined()
  })
})

it.each([
  [['en-US', 'ru'], 'Europe/Moscow', 'ru'],
  [['en-US'], 'Asia/Almaty', 'kk'],
  [['de-DE', 'en'], 'Europe/Moscow', 'de'],
  [['en-GB'], 'America/New_York', 'en'],
  [['ja'], 'Asia/Tokyo', 'en'],
  [['mo'], 'Asia/Tokyo', 'ro'],
  [['fi', 'PT-br'], 'Europe/Helsinki', 'pt'],
  [[''], 'Europe/Kyiv', 'uk'],
  [[''], 'Asia/Tokyo', 'ru'],
])('offers a browser with %j in %s the language %s', (preferred, timeZone, language) => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue(preferred)
  const options = Intl.DateTimeFormat().resolvedOptions()
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue({ ...options, timeZone })
  expect(detectLang()).toBe(language)
})

describe('addresses', () => {
  it.each([
    ['/en', 'en', '/'],
    ['/en/', 'en', '/'],
    ['/en/features/', 'en', '/features'],
    ['/ru/features', undefined, '/ru/features'],
    ['/xx/features', undefined, '/xx/features'],
    ['/features/', undefined, '/features/'],
    ['/accounts', undefined, '/accounts'],
    ['/english/en', undefined, '/english/en'],
  ])('%s names the language %s', (address, lang, path) => {
    expect(splitLanguagePrefix(address)).toEqual({ lang, path })
  })

  it('lead to the page in the language', async () => {
    expect([withLanguagePrefix('/', 'de'), withLanguagePrefix('/pricing', 'de')]).toEqual(['/de/', '/de/pricing'])
    expect([withLanguagePrefix('/pricing', 'ru'), withLanguagePrefix('/pricing', 'xx')]).toEqual(['/pricing', '/pricing'])
    provideTables('tr')
    await setLanguage('tr')
    expect(localizedPath('/pricing/')).toBe('/tr/pricing/')
  })
})
