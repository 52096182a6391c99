import type { ApiResponse } from '../../records/api'
import { apiClient } from './requests'

/** The pictures that a page may show. */
const previewImageMimeTypes = ['image/png', 'image/jpeg', 'image/gif', 'image/webp', 'image/heic', 'image/heif', 'image/avif']

export const isPicture = (file: Blob) => previewImageMimeTypes.includes(file.type)

/** Files that users have sent one another. Whatever is no picture can only be saved: opened in the page, it could act in the reader's name. */
export async function fetchProtectedFile(path: string): Promise<ApiResponse<Blob>> {
  const reply = await apiClient.getFile(path)
  return reply.Content ? { ...reply, Content: toDownloadSafeBlob(reply.Content) } : reply
}

const toDownloadSafeBlob = (file: Blob) => (isPicture(file) ? file : new Blob([file], { type: 'application/octet-stream' }))
