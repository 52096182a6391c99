import { readFile } from 'node:fs/promises'
import path from 'node:path'
import { root } from './run.mjs'

const applicationScript = '<script type="module" src="/src/main.tsx"></script>'
const styles = ['/node_modules/@fontsource-variable/ibm-plex-sans/index.css', '/src/style.css'].map((file) => `<link rel="stylesheet" href="${file}" />`).join('')

/**
 * Shows the pages that the build makes from Markdown, with every change of their texts at once.
 * @returns {import('vite').Plugin}
 */
export const showStaticPages = () => ({
  name: 'show-static-pages',
  // Afterwards: what lies in public/ has been served by then.
  configureServer: (vite) => () => {
    vite.middlewares.use(async ({ originalUrl = '/' }, response, next) => {
      try {
        const [address = '/'] = decodeURI(originalUrl).split('?')
        if (/^\/docs\/.*\.\w+$/.test(address)) return response.writeHead(404).end()
        const { renderStaticPage, staticPages } = await vite.ssrLoadModule('/src/site/staticPages/renderStaticPages.tsx')
        /** @param {string} wanted */
        const find = (wanted) => staticPages.find((/** @type {{ address: string }} */ page) => page.address === wanted)
        const page = find(address)
        if (page) {
          const applicationPage = (await readFile(path.join(root, 'index.html'), 'utf8')).replace(applicationScript, styles)
          return response.setHeader('content-type', 'text/html; charset=utf-8').end(await vite.transformIndexHtml(originalUrl, renderStaticPage(page, applicationPage)))
        }
        // Below "/docs" the application has a page of its own without the slash.
        if (find(`${address}/`) && !address.startsWith('/docs')) return response.writeHead(302, { location: `${address}/` }).end()
        next()
      } catch (error) {
        next(error)
      }
    })
  },
})
