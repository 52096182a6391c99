type KeyPress = Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'altKey' | 'metaKey' | 'target' | 'currentTarget' | 'preventDefault'>

/**
 * For a select that acts at once. Letters, and in some browsers arrows, step through a closed one, and each step would count
 * as a choice: they open the list instead.
 */
export function answerSelectKey(event: KeyPress) {
  const { key, target } = event
  const select = event.currentTarget as HTMLSelectElement
  const isLetter = key.length === 1 && key !== ' ' && !event.ctrlKey && !event.altKey && !event.metaKey
  const isStep = isLetter || /^(Arrow|Home|End|Page)/.test(key)
  const isClosed = target === select
  if (select.ariaDisabled) {
    if (isStep || key === 'Enter' || key === ' ') event.preventDefault()
  } else if (isClosed && isStep && 'showPicker' in select) {
    event.preventDefault()
    select.showPicker()
  }
}
