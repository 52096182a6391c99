import { readdir, readFile } from 'node:fs/promises'
import path from 'node:path'
import { settings } from '../core/settings'

/** Where the build puts the application's public pages, each in a folder named after its address. */
const PRERENDERED = '.pages'
const APPLICATION = 'index.html'

/** What stands at an address: a page's file, with 404 where it only says that there is none, or the address to ask for instead. */
type PageChoice = { file: string; status?: 404 } | { redirect: string } | null

/** Knows the pages of the built client, and which of them an address is answered with; null is for a file that doesn't exist. */
export async function listPages(buildFolder: string) {
  const files = await readdir(buildFolder, { recursive: true })
  const pages = new Set(files.filter((file) => file.endsWith('.html')))

  return function choosePage(address: string): PageChoice {
    const name = address.split('/').filter(Boolean).join('/')
    const folderPage = name ? `${name}/index.html` : 'index.html'
    const isGuide = /^docs(\/|$)/.test(name)

    if (pages.has(`${PRERENDERED}/${folderPage}`)) return { file: `${PRERENDERED}/${folderPage}` }
    if (pages.has(name) && !name.startsWith('.')) return { file: name }
    if (name && pages.has(folderPage)) {
      if (address.endsWith('/')) return { file: folderPage }
      // The guide has a viewer in the application at the same address.
      return isGuide ? { file: APPLICATION } : { redirect: `/${name}/` }
    }
    if (!/\.\w+$/.test(name)) return { file: APPLICATION }
    const hasOwnPage = name.endsWith('.html') && !isGuide && !name.startsWith('assets/') && pages.has('404.html')
    return hasOwnPage ? { file: '404.html', status: 404 } : null
  }
}

/** What the client has to know of the deployment reaches it through each page: the service's own address, and the visitor counter. */
export async function readPage(buildFolder: string, file: string) {
  const page = await readFile(path.join(buildFolder, file), 'utf8')
  const { publicOrigin, analyticsId, analyticsScriptUrl } = settings
  const origin = `<meta name="public-origin" content="${escapeAttribute(publicOrigin)}" />`
  const hasCounter = analyticsId && analyticsScriptUrl
  const counter = hasCounter ? `<meta name="analytics" data-id="${escapeAttribute(analyticsId)}" data-script="${escapeAttribute(analyticsScriptUrl)}" />` : ''
  return page.replace('</head>', () => `${origin}${counter}</head>`)
}

const escapeAttribute = (text: string) => text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;')
