/** What lies on top of the page or was opened in it, such as dialogs and menus, the topmost last: how each is closed. */
const layers: (() => void)[] = []

/** Escape and the phone's back button close the layer before anything else. Returns how to end that. */
export function addLayer(close: () => void) {
  layers.push(close)
  watchBackButton()
  const listening = new AbortController()
  document.addEventListener('keydown', closeByEscape, { signal: listening.signal })

  function closeByEscape(event: KeyboardEvent) {
    // Of a word that the keyboard is putting together, as in Chinese, it gives up that alone.
    if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented || layers.at(-1) !== close) return
    // The browser would close the next one with the same press.
    event.preventDefault()
    close()
  }

  return () => {
    listening.abort()
    layers.splice(layers.indexOf(close), 1)
    watchBackButton()
  }
}

/** Says whether there was one. */
export function closeTopLayer(): boolean {
  const close = layers.at(-1)
  close?.()
  return close !== undefined
}

/** One for all layers: the browser would close several at once that were opened without a touch in between. */
let watcher: CloseWatcher | null = null

/**
 * On phones the way back would lead off the page, with all that is unsaved there. The watcher is made anew for each layer: an
 * open dialog brings one of the browser's own, which takes no press and lets none through to those before it.
 */
function watchBackButton() {
  watcher?.destroy()
  watcher = layers.length > 0 && 'CloseWatcher' in window ? new CloseWatcher() : null
  watcher?.addEventListener('close', () => {
    closeTopLayer()
    watchBackButton()
  })
}
