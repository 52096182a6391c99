import type { ApiResponse } from '../../../records/api'
import { translate } from '../../i18n/translate'
import type { DocsIndex, DocsPageRef } from './guide'

export const INDEX_ADDRESS = '/docs/index.json'

/** In the application; with a slash at its end it would be the static copy. */
export const articleAddress = ({ section, page }: DocsPageRef) => `/docs/${section.id}/${page.id}`

export const loadDocsIndex = (address: string) =>
  load<DocsIndex>(address, (reply) => reply.json(), (status) => translate('Не удалось загрузить оглавление документации ({status})', { status }))

export const loadDocsPage = (address: string) =>
  load<string>(address, (reply) => reply.text(), (status) => translate('Не удалось загрузить страницу ({status})', { status }))

/** The guide lies in plain files, which the browser keeps and has confirmed at every use. */
async function load<Content>(address: string, read: (reply: Response) => Promise<Content>, failure: (status: number) => string): Promise<ApiResponse<Content>> {
  const reply = await fetch(address, { cache: 'no-cache' })
  return reply.ok ? { Status: reply.status, Content: await read(reply) } : { Status: reply.status, Errors: [failure(reply.status)] }
}
