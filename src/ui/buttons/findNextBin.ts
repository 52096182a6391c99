/**
 * The bin of the next row, or of the former after the last one. When a row goes with its bin, the keyboard goes on there
 * and not at the top of the page. A list may be parted into several.
 */
export function findNextBin(bin: Element): HTMLElement | null | undefined {
  const row = bin.closest('li, tr')
  const formerList = row?.parentElement?.previousElementSibling
  const neighbour = row?.nextElementSibling ?? row?.previousElementSibling ?? formerList?.lastElementChild
  return neighbour?.querySelector<HTMLElement>('[data-bin]')
}
