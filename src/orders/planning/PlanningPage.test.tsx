import { fireEvent, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { openTab } from '../../testing/openTab'
import { PlanningPage } from './PlanningPage'

it('leads a shop without a post in use to its posts, but not one whose posts are out of reach', async () => {
  const answers: Record<string, object> = {}
  openTab(<PlanningPage />, answers)
  await screen.findByText('Не удалось загрузить посты')
  expect(screen.queryByText(/Сначала добавьте/)).toBeNull()

  answers['GET /auto-service-posts'] = { Content: [{ Id: 'post-1', Name: 'Яма', SortOrder: 1, IsActive: false }] }
  fireEvent.click(screen.getByRole('button', { name: 'Повторить' }))
  const way = await screen.findByRole('link', { name: 'Настройки → Посты сервиса' })
  expect(way.getAttribute('href')).toBe('/accounts/account-1/posts')
})
