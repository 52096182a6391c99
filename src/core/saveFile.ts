const READING_MS = 5_000

/** Hands a file to the browser, which puts it among the user's downloads. */
export function saveFile(file: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  // Some browsers start to read only after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), READING_MS)
}
