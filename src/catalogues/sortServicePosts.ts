import type { ServicePost } from '../../records/catalogues'
import { currentLocale } from '../i18n/languages'

/** In the shop's own order; those that share a place by their names. */
export const sortServicePosts = (posts: ServicePost[]) =>
  posts.toSorted((a, b) => a.SortOrder - b.SortOrder || a.Name.localeCompare(b.Name, currentLocale()))
