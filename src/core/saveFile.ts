const READING_MS = 5_000

/** They keep a date in order within an Arabic sentence; a file's name shows them as boxes, or loses its end. */
const directionMarks = /[\u2066-\u2069]/g

/** Hands a file to the browser, which puts it among the user's downloads. */
export function saveFile(file: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name.replace(directionMarks, '')
  link.click()
  // Some browsers start to read only after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), READING_MS)
}
