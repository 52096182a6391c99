import { IconGripVertical, IconTrash } from '@tabler/icons-react'
import { type KeyboardEvent, type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { translate } from '../../i18n/translate'
import { IconButton } from '../../ui/buttons/IconButton'
import { Checkbox, TextInput } from '../../ui/forms/inputs'
import { NamedItem } from '../../ui/lists/NamedItem'
import { moveRow } from './directoryRows'
import type { Directory } from './useDirectory'

interface DirectoryRowsProps {
  directory: Directory
  namePlaceholder: string
  hasSwitch?: boolean
}

/** A dragged row that comes so near to the page's upper or lower edge, in pixels, makes the page scroll. */
const SCROLL_ZONE = 48

/** The rows are put in order with the mouse anywhere on a row, with a finger at its handle, or there with the arrow keys. */
export function DirectoryRows({ directory, namePlaceholder, hasSwitch }: DirectoryRowsProps) {
  const { rows, change, remove, move } = directory
  const list = useRef<HTMLUListElement>(null)
  const [drag, setDrag] = useState<{ from: number; to: number } | null>(null)
  const pointer = useRef({ start: 0, y: 0 })
  const shown = drag ? moveRow(rows, drag.from, drag.to) : rows

  function startDrag(event: PointerEvent, from: number) {
    const target = event.target as Element
    const isHandle = target.closest('[data-handle]') !== null
    const isFree = event.pointerType === 'mouse' && event.button === 0 && !target.closest('input, label, button')
    if (!isHandle && !isFree) return
    list.current!.setPointerCapture(event.pointerId)
    pointer.current = { start: event.clientY, y: event.clientY }
    setDrag({ from, to: from })
  }

  function dragTo(clientY: number) {
    if (!drag) return
    pointer.current.y = clientY
    const lines = [...list.current!.children]
    const under = lines.find((line) => {
      const { top, bottom } = line.getBoundingClientRect()
      return clientY >= top && clientY < bottom
    })
    if (under) setDrag({ ...drag, to: shown.indexOf(rows[lines.indexOf(under)]!) })
  }

  const scroll = useEffectEvent(() => {
    const page = list.current!.closest('main')!
    const { top, bottom } = page.getBoundingClientRect()
    const { start, y } = pointer.current
    // A row that was picked up near the edge scrolls nothing until it is moved towards it.
    const below = Math.max(0, y - Math.max(start, bottom - SCROLL_ZONE))
    const above = Math.max(0, Math.min(start, top + SCROLL_ZONE) - y)
    if (below === above) return
    page.scrollBy(0, (below - above) / 10)
    dragTo(y)
  })
  const isDragging = drag !== null
  // By the clock: if every move of the pointer scrolled, the rows would run away under it.
  useEffect(() => {
    if (!isDragging) return
    const timer = setInterval(scroll, 16)
    return () => clearInterval(timer)
  }, [isDragging])

  function drop() {
    if (drag) move(drag.from, drag.to)
    setDrag(null)
  }

  function moveByKey(event: KeyboardEvent, from: number) {
    const step = { ArrowUp: -1, ArrowDown: 1 }[event.key]
    if (!step || !rows[from + step]) return
    event.preventDefault()
    move(from, from + step)
  }

  return (
    <ul
      ref={list}
      onPointerMove={({ clientY }) => dragTo(clientY)}
      onPointerUp={drop}
      onPointerCancel={() => setDrag(null)}
      // The browser would scroll along with a row that changes places.
      className="@container -mx-5 flex flex-col border-t border-line [overflow-anchor:none]"
    >
      {rows.map((row, at) => (
        <NamedItem
          key={row.key}
          name={row.Name}
          onPointerDown={(event) => startDrag(event, at)}
          // During a drag the rows change places only to the eye: an element that is moved in the document loses the finger.
          style={{ order: shown.indexOf(row) }}
          className={`grid scroll-my-16 grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-x-2 border-b border-line/70 bg-surface px-2 py-2 select-none @max-xs:gap-y-[6px] @lg:grid-cols-[auto_minmax(0,1fr)_auto_auto] ${
            drag?.from === at ? 'relative z-1 cursor-grabbing shadow-float' : ''
          }`}
        >
          <IconButton
            title={translate('Перетащить')}
            // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- as a slider it gets the arrow keys from screen readers, and tells its new place
            role="slider"
            aria-orientation="vertical"
            aria-valuemin={1}
            aria-valuemax={rows.length}
            aria-valuenow={at + 1}
            aria-valuetext={translate('{shown} из {total}', { shown: at + 1, total: rows.length })}
            data-handle
            className="cursor-grab touch-none @max-xs:row-start-2"
            onKeyDown={(event) => moveByKey(event, at)}
          >
            <IconGripVertical />
          </IconButton>
          <TextInput
            // Keeps a focused field from lying behind the bar with the save button. On phones a name needs the whole line.
            className="scroll-my-20 @max-xs:col-span-full @max-xs:row-start-1"
            aria-label={namePlaceholder}
            placeholder={namePlaceholder}
            value={row.Name}
            autoComplete="off"
            autoFocus={row.Id === null}
            onChange={({ target }) => change(row.key, { Name: target.value })}
          />
          {hasSwitch && (
            <span className="col-start-2 row-start-2 @lg:col-start-3 @lg:row-start-1">
              <Checkbox label={translate('активен')} checked={row.IsActive} onChange={({ target }) => change(row.key, { IsActive: target.checked })} />
            </span>
          )}
          <IconButton title={translate('Удалить')} className="-col-end-1 row-start-1 @max-xs:row-start-2" onClick={() => remove(row.key)}>
            <IconTrash />
          </IconButton>
        </NamedItem>
      ))}
    </ul>
  )
}
