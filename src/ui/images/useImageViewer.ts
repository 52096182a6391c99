import { useCallback, useState } from 'react'

/** Keeps the pictures of a screen as they arrive, and turns over those that are here in an `ImageViewer`. */
export function useImageViewer(pictures: { id: string; name: string }[]) {
  const [files, setFiles] = useState<Record<string, Blob>>({})
  const [openId, setOpenId] = useState<string | null>(null)
  const keepFile = useCallback((id: string, file: Blob) => setFiles((known) => ({ ...known, [id]: file })), [])

  const images = pictures.flatMap(({ id, name }) => {
    const file = files[id]
    return file ? [{ id, name, file }] : []
  })
  const index = images.findIndex(({ id }) => id === openId)

  return {
    files,
    keepFile,
    show: (id: string) => setOpenId(id),
    viewer: {
      images,
      index,
      open: index >= 0,
      onIndex: (next: number) => setOpenId(images[next]?.id ?? null),
      onClose: () => setOpenId(null),
    },
  }
}
