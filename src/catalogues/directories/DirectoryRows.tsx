import { IconGripVertical, IconTrash } from '@tabler/icons-react'
import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react'
import { translate } from '../../i18n/translate'
import { findNextBin } from '../../ui/buttons/findNextBin'
import { IconButton } from '../../ui/buttons/IconButton'
import { Checkbox, TextInput } from '../../ui/forms/inputs'
import { moveRow } from './directoryRows'
import type { Directory } from './useDirectory'

interface DirectoryRowsProps {
  directory: Directory
  namePlaceholder: string
  hasSwitch?: boolean
}

/** The rows are put in order with the mouse anywhere on a row, with a finger at its handle, or there with the arrow keys. */
export function DirectoryRows({ directory, namePlaceholder, hasSwitch }: DirectoryRowsProps) {
  const { rows, change, remove, move } = directory
  const list = useRef<HTMLUListElement>(null)
  const [drag, setDrag] = useState<{ from: number; to: number } | null>(null)
  const shown = drag ? moveRow(rows, drag.from, drag.to) : rows

  function startDrag(event: PointerEvent, from: number) {
    const target = event.target as Element
    const isHandle = target.closest('[data-handle]') !== null
    const isFree = event.pointerType === 'mouse' && event.button === 0 && !target.closest('input, label, button')
    if (!isHandle && !isFree) return
    list.current!.setPointerCapture(event.pointerId)
    setDrag({ from, to: from })
  }

  function dragTo({ clientY }: PointerEvent) {
    if (!drag) return
    const lines = [...list.current!.children]
    const under = lines.find((line) => {
      const { top, bottom } = line.getBoundingClientRect()
      return clientY >= top && clientY < bottom
    })
    if (!under) return
    setDrag({ ...drag, to: shown.indexOf(rows[lines.indexOf(under)]!) })
    // The list may be longer than the screen.
    under.scrollIntoView({ block: 'nearest' })
  }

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
      onPointerMove={dragTo}
      onPointerUp={drop}
      onPointerCancel={() => setDrag(null)}
      className="@container -mx-5 flex flex-col border-t border-line"
    >
      {rows.map((row, at) => (
        <li
          key={row.key}
          onPointerDown={(event) => startDrag(event, at)}
          // While a row is dragged, the rows change places to the eye alone: taken out of the page, it would lose the finger.
          style={{ order: shown.indexOf(row) }}
          className={`grid scroll-my-16 grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-x-2 border-b border-line/70 bg-surface px-2 py-2 select-none @lg:grid-cols-[auto_minmax(0,1fr)_auto_auto] ${
            drag?.from === at ? 'relative z-1 cursor-grabbing shadow-float' : ''
          }`}
        >
          <IconButton title={translate('Перетащить')} data-handle className="cursor-grab touch-none" onKeyDown={(event) => moveByKey(event, at)}>
            <IconGripVertical />
          </IconButton>
          <TextInput
            // Focused, it comes out from behind the button that saves.
            className="scroll-my-20"
            aria-label={namePlaceholder}
            placeholder={namePlaceholder}
            value={row.name}
            autoComplete="off"
            autoFocus={row.id === null}
            onChange={({ target }) => change(row.key, { name: target.value })}
          />
          {hasSwitch && (
            <span className="col-start-2 row-start-2 @lg:col-start-3 @lg:row-start-1">
              <Checkbox label={translate('активен')} checked={row.isActive} onChange={({ target }) => change(row.key, { isActive: target.checked })} />
            </span>
          )}
          <IconButton
            title={translate('Удалить')}
            data-bin
            className="-col-end-1 row-start-1"
            onClick={({ currentTarget }) => {
              findNextBin(currentTarget)?.focus()
              remove(row.key)
            }}
          >
            <IconTrash />
          </IconButton>
        </li>
      ))}
    </ul>
  )
}
