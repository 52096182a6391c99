import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useEditedRecord } from './useEditedRecord'

interface Master {
  Name: string
  Phone: string | null
}

function openForm() {
  const sent: object[] = []
  const { result: form } = renderHook(() => useEditedRecord<Master, { Name: string; Phone: string }>({ Name: 'Гусев', Phone: null }, ({ Name, Phone }) => ({ Name, Phone: Phone ?? '' })))
  return {
    form,
    sent,
    type: (changed: object) => act(() => form.current.setValues((typed) => ({ ...typed, ...changed }))),
    save: (stored: object, reply: object) =>
      act(() =>
        form.current.save(Promise.resolve({ Status: 200, ...stored }), async (wanted) => {
          sent.push(wanted)
          return reply
        }),
      ),
  }
}

it('keeps what a colleague has saved, shows it, and goes on from there', async () => {
  const { form, sent, type, save } = openForm()
  type({ Name: 'Гусев П.' })
  await save({ Content: { Name: 'Гусев', Phone: '1' } }, { Content: { Name: 'Гусев П.', Phone: '1' } })
  expect(form.current.values).toEqual({ Name: 'Гусев П.', Phone: '1' })

  type({ Phone: '2' })
  await save({ Content: { Name: 'Гусев Павел', Phone: '1' } }, {})
  expect(sent).toEqual([{ Name: 'Гусев П.', Phone: '1' }, { Name: 'Гусев Павел', Phone: '2' }])
})

it('takes back what a save has stored whose reply was lost', async () => {
  const { sent, type, save } = openForm()
  type({ Name: 'Гусев П.' })
  await save({ Content: { Name: 'Гусев', Phone: null } }, { Errors: ['Нет связи'] })
  type({ Name: 'Гусев' })
  await save({ Content: { Name: 'Гусев П.', Phone: '1' } }, {})
  expect(sent.at(-1)).toEqual({ Name: 'Гусев', Phone: '1' })
})

it('lets the back end say that the record is gone', async () => {
  const { sent, type, save } = openForm()
  type({ Name: 'Гусев П.' })
  expect(await save({ Errors: ['Мастер не найден'] }, {})).toEqual({ Errors: ['Мастер не найден'] })
  const refusal = { Errors: ['Автомобиль не найден'] }
  expect(await save({ Content: undefined }, refusal), 'from its list').toBe(refusal)
  expect(sent).toEqual([{ Name: 'Гусев П.', Phone: '' }])
})
