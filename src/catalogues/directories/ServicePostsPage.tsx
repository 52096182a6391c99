import { useRef } from 'react'
import type { ServicePost, ServicePostBody } from '../../../records/catalogues'
import { apiClient } from '../../core/requests'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { useAccountPath } from '../../shell/useAccountPath'
import { sortServicePosts } from '../sortServicePosts'
import { DirectoryEditor, DirectoryPage, type DirectoryTexts } from './DirectoryEditor'
import type { DirectoryRow } from './directoryRows'
import { useDirectory } from './useDirectory'

let rowCount = 0
export const nextPostRowKey = () => `p_${++rowCount}`

/** Where the shop works on vehicles: the rows of the planning calendar. */
export function ServicePostsPage() {
  const path = `${useAccountPath()}/auto-service-posts`
  const posts = useLoaded<ServicePost[]>(path, translate('Не удалось загрузить справочник'))
  const texts = {
    title: translate('Посты сервиса'),
    intro: translate('Эти посты показываются как строки на календаре планирования. Порядок — перетаскиванием.'),
    add: translate('Добавить пост'),
    emptyTitle: translate('Постов пока нет'),
    emptyHint: translate('Добавьте хотя бы один пост — например, «Подъёмник 1».'),
    namePlaceholder: translate('Название поста'),
  }

  usePageTitle(translate('Посты сервиса'), translate('Подъёмники, ямы и прочие места — для планирования'))

  return (
    <DirectoryPage texts={texts} loaded={posts} placeholderRows={4}>
      {(stored) => <PostsEditor texts={texts} posts={stored} path={path} />}
    </DirectoryPage>
  )
}

function PostsEditor({ texts, posts, path }: { texts: DirectoryTexts; posts: ServicePost[]; path: string }) {
  const directory = useDirectory(() => sortServicePosts(posts).map(toRow), nextPostRowKey)
  /** The names of new posts that may have been stored, though their answer was lost on the way. */
  const unanswered = useRef(new Map<string, string>())

  /** One request for each post. What is answered counts at once: after a failure the next save goes on from there. */
  async function save() {
    const { rows, stored } = directory
    for (const { key, id } of stored.filter((row) => !rows.some(({ key }) => key === row.key))) {
      const reply = await apiClient.delete(`${path}/${id}`)
      if (reply.Errors?.length && !isGone(reply)) return reply
      directory.takeDeleted(key)
    }
    for (const [at, row] of rows.entries()) {
      const reply = await storePost(row, { Name: row.name.trim(), SortOrder: at + 1, IsActive: row.isActive })
      if (!reply.Content) return reply
      directory.takeStored(row, reply.Content)
    }
    directory.takeOrder(rows)
    return { Status: 200 }
  }

  /** A post that a colleague has deleted meanwhile is made anew. */
  async function storePost({ key, id }: DirectoryRow, post: ServicePostBody) {
    const knownId = id ?? (await findUnanswered(key))
    if (knownId) {
      const reply = await apiClient.put<ServicePost>(`${path}/${knownId}`, post)
      if (!isGone(reply)) return reply
    }
    unanswered.current.set(key, post.Name)
    const reply = await apiClient.post<ServicePost>(path, post)
    unanswered.current.delete(key)
    return reply
  }

  async function findUnanswered(key: string) {
    const name = unanswered.current.get(key)
    if (!name) return undefined
    const { Content } = await apiClient.get<ServicePost[]>(path)
    return Content?.find((post) => post.Name === name)?.Id
  }

  return <DirectoryEditor texts={texts} directory={directory} save={save} hasSwitch addTelemetryId="posts.create" />
}

const toRow = ({ Id, Name, IsActive }: ServicePost): DirectoryRow => ({ key: nextPostRowKey(), id: Id, name: Name, isActive: IsActive })

const isGone = ({ Status }: { Status: number }) => Status === 404
