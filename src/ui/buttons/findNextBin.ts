/**
 * The bin of the next row, or of the former after the last one. When a row goes with its bin, the keyboard goes on there
 * and not at the top of the page. A row may lack a bin, and a list be parted into several.
 */
export function findNextBin(button: Element): HTMLElement | undefined {
  const row = button.closest('li, tr')
  const list = row?.parentElement
  if (!row || !list) return undefined
  const rows = [...list.children]
  const place = rows.indexOf(row)
  const others = [...rows.slice(place + 1), ...rows.slice(0, place).toReversed(), ...[list.previousElementSibling?.lastElementChild ?? []].flat()]
  return others.flatMap((other) => other.querySelector<HTMLElement>('[data-bin]') ?? []).at(0)
}
