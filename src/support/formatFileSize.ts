import { translate } from '../i18n/translate'

const KILOBYTE = 1024
const MEGABYTE = 1024 * KILOBYTE

export function formatFileSize(bytes: number) {
  if (bytes < KILOBYTE) return translate('{n} Б', { n: bytes })
  if (bytes < MEGABYTE) return translate('{n} КБ', { n: Math.round(bytes / KILOBYTE) })
  return translate('{n} МБ', { n: (bytes / MEGABYTE).toFixed(1) })
}
