import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { ClientPricingMode, MasterPricingMode } from '../../../../records/orders'
import { makeVehicle } from '../../../testing/makeClient'
import { makeOrder, makePartLine, makeServiceLine } from '../../../testing/makeOrder'
import { draftFromOrder } from '../orderDraft'
import { OrderPreviewDialog } from './OrderPreviewDialog'

it('puts the whole order on one page, with what is left to pay', () => {
  const byTheHour = makeServiceLine({
    ClientPricingMode: ClientPricingMode.HourlyRate,
    ClientHourlyRate: 2200,
    ClientHours: 1.5,
    MasterId: 'master-1',
    MasterName: 'Дорохов Сергей',
    MasterPricingMode: MasterPricingMode.Percent,
    MasterPercent: 40,
  })
  const order = makeOrder({ VehicleId: 'vehicle-1', Services: [byTheHour], Parts: [makePartLine({ SalePrice: 520.125, Quantity: 2 })] })
  const deposits = [{ Id: 'deposit-1', Amount: 5000, CreatedAt: '2026-03-14T09:00:00.000Z' }]
  render(<OrderPreviewDialog order={draftFromOrder(order)} vehicles={[makeVehicle()]} deposits={deposits} onClose={() => {}} />)

  screen.getByText('Kia Rio')
  const text = screen.getByRole('dialog').textContent?.replaceAll('\u00A0', ' ')
  expect(text).toContain('Замена маслаДорохов Сергей2 200,00 ₽/ч × 1,5 ч3 300,00')
  expect(text).toContain('Затраты на мастеров1 320,00')
  expect(text).toContain('Фильтр масляныйW 914/2520,12521 040,25')
  expect(text).toContain('ЗадаткиСуммаДата5 000,00 ₽14.03.2026')
  expect(text).toContain('Общая сумма заказа4 340,25 ₽Внесено задатков5 000,00 ₽Осталось внести−659,75 ₽')
})
