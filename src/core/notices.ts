/** The screens that show a text left for them before a page load or a sign-out. */
type NoticeReader = 'loginNotice' | 'impersonationExpiredMessage'

export function leaveNotice(reader: NoticeReader, text: string) {
  try {
    sessionStorage.setItem(reader, text)
  } catch {
    // Without storage the user only misses the explanation.
  }
}

/** Reads and removes the text; "" when none was left. */
export function takeNotice(reader: NoticeReader): string {
  try {
    const text = sessionStorage.getItem(reader) ?? ''
    sessionStorage.removeItem(reader)
    return text
  } catch {
    return ''
  }
}
