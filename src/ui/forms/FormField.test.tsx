import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { FormField } from './FormField'
import { Select, TextArea, TextInput } from './inputs'
import { PasswordInput } from './PasswordInput'

it.each([
  ['text', <TextInput key="text" />],
  ['choice', <Select key="choice" />],
  ['long text', <TextArea key="long" />],
])('ties its label, hint and error to a %s', (_, control) => {
  const { rerender } = render(
    <FormField label="Модель" hint="Как в ПТС" required>
      {control}
    </FormField>,
  )
  const field = screen.getByLabelText(/Модель/)
  const describe = () => [field.ariaInvalid, document.getElementById(field.getAttribute('aria-describedby') ?? '')?.textContent]
  expect(field.ariaRequired).toBe('true')
  expect(describe()).toEqual(['false', 'Как в ПТС'])

  rerender(
    <FormField label="Модель" hint="Как в ПТС" error="Обязательное поле" required>
      {control}
    </FormField>,
  )
  expect(describe()).toEqual(['true', 'Обязательное поле'])
  expect(screen.queryByText('Как в ПТС')).toBeNull()
})

it('says which password a button shows', async () => {
  render(
    <FormField label="Новый пароль" required>
      <PasswordInput />
    </FormField>,
  )
  const description = 'Новый пароль'
  await userEvent.click(screen.getByRole('button', { name: 'Показать пароль', description }))
  screen.getByRole('button', { name: 'Скрыть пароль', description })
})
