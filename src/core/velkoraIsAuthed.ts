/** Whether somebody is signed in here, as far as a page without the application can tell. */
export function velkoraIsAuthed() {
  try {
    return Boolean(localStorage.getItem('velkora_auth') || sessionStorage.getItem('velkora_auth'))
  } catch {
    return false
  }
}
