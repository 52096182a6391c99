import { languageRegistry } from '../../records/languages'
import { velkoraIsAuthed } from '../core/velkoraIsAuthed'
import { detectLang, getStoredLanguage, isLanguageKept, isSupportedLanguage, persistLanguage } from '../i18n/visitorLanguage'
import { answerSelectKey } from '../ui/forms/answerSelectKey'

// Becomes /i18n.js, which every page runs in its head, the static ones as well: nothing of the application may come with it.

declare global {
  interface Window {
    /** For further scripts of the static pages. */
    __I18N?: object
  }
}

const home = (code: string) => (code === languageRegistry.default ? '/' : `/${code}/`)

/** A guest goes on to the version of the page in his language, before anything of this one is seen. */
function leadToOwnLanguage() {
  if (isSearchRobot() || window.Capacitor?.isNativePlatform() || velkoraIsAuthed() || isLanguageKept(location.search) || !isAtOwnAddress()) return
  let choice = getStoredLanguage()
  if (!choice) {
    choice = detectLang()
    persistLanguage(choice)
  }
  const target = choice === pageLanguage() ? undefined : otherLanguages().get(choice)
  if (target && withoutSlash(target) !== withoutSlash(location.pathname)) location.replace(target + location.hash)
}

/** Robots read each page under its own address. */
const isSearchRobot = () =>
  /bot|crawl|spider|slurp|yandex|google|bing|baidu|duckduck|mail\.ru|facebookexternalhit|lighthouse|headless|preview/i.test(navigator.userAgent)

/** A page that stands in for a missing one, or for one of the application's, names another address. */
function isAtOwnAddress() {
  const canonical = document.querySelector<HTMLLinkElement>('link[rel="canonical"]')
  return canonical !== null && withoutSlash(pathOf(canonical)) === withoutSlash(location.pathname)
}

const pageLanguage = () => document.documentElement.lang || languageRegistry.default

/** Where the page stands in each language. */
function otherLanguages() {
  const links = [...document.querySelectorAll<HTMLLinkElement>('link[rel="alternate"][hreflang]')]
  const versions = links.map((link) => [link.hreflang === 'zh-Hans' ? 'zh' : link.hreflang, pathOf(link)] as const)
  return new Map(versions.filter(([code]) => isSupportedLanguage(code)))
}

/** The links name the service's main address, which needn't be the one that is open. */
const pathOf = (link: HTMLLinkElement) => new URL(link.href).pathname

const withoutSlash = (path: string) => path.replace(/\/+$/, '') || '/'

/** Static pages mark the places of what depends on their visitor. */
function fillPlaces() {
  fillLanguageSwitchers()
  for (const place of document.querySelectorAll('[data-year]')) place.textContent = String(new Date().getFullYear())
}

function fillLanguageSwitchers() {
  const places = document.querySelectorAll('[data-lang-switcher]')
  if (places.length === 0) return
  const versions = otherLanguages()
  for (const place of places) place.replaceChildren(makeSwitcher(versions))
}

function makeSwitcher(versions: Map<string, string>) {
  const select = document.createElement('select')
  select.className = 'lang-switcher'
  select.ariaLabel = 'Language'
  // Here and not in the pages' style sheet, which browsers may hold for longer than this script.
  select.style.cssText =
    'max-width:150px;min-height:44px;border:1px solid var(--faint,#8a90a0);border-radius:7px;padding:6px 8px;background:var(--surface,#fff);color:var(--ink,#1b2130);font:inherit;font-size:14px'
  for (const { code, name } of languageRegistry.languages) {
    const option = new Option(name, code, false, code === pageLanguage())
    option.lang = code
    select.append(option)
  }
  select.addEventListener('keydown', answerSelectKey)
  select.addEventListener('change', () => {
    persistLanguage(select.value)
    location.assign(versions.get(select.value) ?? home(select.value))
  })
  return select
}

window.__I18N = { registry: languageRegistry, stored: getStoredLanguage, store: persistLanguage, detect: detectLang, home }

try {
  leadToOwnLanguage()
} catch {
  // The page stays as it was sent.
}
if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', fillPlaces)
else fillPlaces()
