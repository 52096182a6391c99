let region: HTMLElement | undefined

/** Says to a screen reader what has happened where the page only shows it, such as by a row that is gone. */
export function announce(text: string) {
  region ??= Object.assign(document.createElement('output'), { className: 'sr-only' })
  document.body.append(region)
  region.textContent = ''
  // Read aloud is only what changes in a region that is there.
  setTimeout(() => {
    region!.textContent = text
  }, 100)
}
