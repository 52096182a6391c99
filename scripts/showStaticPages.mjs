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
  // Vite calls a returned function after its own middleware, which serves what lies in public/.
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
        // Without the slash, addresses below "/docs" belong to the application's own viewer of the guide.
        if (find(`${address}/`) && !address.startsWith('/docs')) return response.writeHead(302, { location: `${address}/` }).end()
        next()
      } catch (error) {
        next(error)
      }
    })
  },
})
