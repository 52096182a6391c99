import { useState } from 'react'
import { translate } from '../../i18n/translate'
import { announce } from '../announce'

interface Switchable {
  Id: string
  IsActive: boolean
}

/**
 * For the rows with an `ActiveTogglePill`. A row shows its new state at once, and goes back where it isn't stored. `send`
 * stores a row, and gives back what went wrong.
 */
export function useActiveToggle<Row extends Switchable>(
  change: (id: string, fields: Pick<Switchable, 'IsActive'>) => void,
  send: (changed: Row) => Promise<{ error: string }>,
  onRefused?: (reason: string) => void,
) {
  const [toggling, setToggling] = useState<ReadonlySet<string>>(new Set())

  async function toggle(row: Row) {
    const { Id, IsActive } = row
    setToggling((ids) => new Set([...ids, Id]))
    change(Id, { IsActive: !IsActive })
    const { error } = await send({ ...row, IsActive: !IsActive })
    if (error) change(Id, { IsActive })
    setToggling((ids) => new Set([...ids].filter((id) => id !== Id)))
    if (error) onRefused?.(error)
    else announce(translate('Сохранено'))
  }

  return { isToggling: (row: Row) => toggling.has(row.Id), toggle }
}
