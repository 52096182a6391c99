import { useRef, useState } from 'react'
import type { OrderPhoto } from '../../../../records/orders'
import { type ChangeKeys, sendWith } from '../../../core/changeKeys'
import { outcomeOf } from '../../../core/outcomeOf'
import { apiClient } from '../../../core/requests'
import { translate } from '../../../i18n/translate'

/** A photo on its way to the server. */
export interface PhotoUpload {
  id: number
  file: File
  /** Why it didn't arrive; "" while it still may. */
  error: string
  /** By them the back end knows a photo that has arrived already. */
  keys: ChangeKeys
}

/** Sends photos one after another. Those that fail wait here to be tried again. */
export function usePhotoUploads(path: string, onUploaded: (photo: OrderPhoto, file: File) => void) {
  const [uploads, setUploads] = useState<PhotoUpload[]>([])
  const lastId = useRef(0)

  const remove = (id: number) => setUploads((known) => known.filter((upload) => upload.id !== id))

  async function send(waiting: PhotoUpload[]) {
    for (const { id, file, keys } of waiting) {
      const { name } = file
      const form = new FormData()
      form.append('file', file)
      const { content: photo, error: refusal } = await outcomeOf(sendWith(keys, () => apiClient.postForm<OrderPhoto>(path, form)), '')
      if (photo) {
        remove(id)
        onUploaded(photo, file)
      } else {
        const error = refusal ? `${name}: ${refusal}` : translate('{name}: ошибка загрузки', { name })
        setUploads((known) => known.map((upload) => (upload.id === id ? { ...upload, error } : upload)))
      }
    }
  }

  function add(files: File[]) {
    const added = files.map((file) => ({ id: (lastId.current += 1), file, error: '', keys: new Map() }))
    setUploads((known) => [...known, ...added])
    void send(added)
  }

  function retryFailed() {
    setUploads((known) => known.map((upload) => ({ ...upload, error: '' })))
    void send(uploads.filter(({ error }) => error))
  }

  return { uploads, add, retryFailed, remove }
}
