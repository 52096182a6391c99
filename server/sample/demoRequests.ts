/*
 * Inserts a fixed list of demo requests one by one, turning their relative ages into timestamps so
 * that the list looks recent whenever it is made. Some entries are already answered and the rest
 * still wait.
 */
import type { Queries } from '../core/database'
import { makeDemoRequest } from './builders/operator'
import { daysAgo } from './daysAgo'

/** Other shops that have asked the service's operator to show them the application. */
export async function makeSampleDemoRequests(tx: Queries) {
  for (const { age, answered, ...request } of requests) {
    // Tests for undefined, so an `answered` of 0 would mean just now. It must not exceed `age`:
    // 41.2 and 41 give an answer 0.2 days, or 4.8 hours, after the request.
    const ProcessedAt = answered === undefined ? null : daysAgo(answered)
    // The masked address is a default that an entry may override.
    await makeDemoRequest(tx, { IpMasked: '203.0.113.*', ...request, CreatedAt: daysAgo(age), ProcessedAt })
  }
}

/** `age` and `answered` are in days ago. */
const requests = [
  { age: 41.2, answered: 41, Service: 'Автосервис «Полюс»', City: 'Тверь', Name: 'Михаил', Phone: '+7 (900) 555-03-11', Bays: '4-8', Task: 'Уйти от бумажных заказ-нарядов' },
  { age: 26.6, answered: 25.9, Service: 'ИП Зуев', City: 'Рязань', Name: 'Андрей Зуев', Phone: '8 900 555 03 18', Bays: '1-3', Task: 'Считать зарплату мастерам' },
  { age: 12.1, answered: 11.8, Service: null, City: null, Name: 'Лариса', Phone: '+7 900 555-03-24', Bays: null, Task: null },
  {
    age: 3.3,
    Service: 'Техцентр «Северный»',
    City: 'Мурманск',
    Name: 'Геннадий Павлович',
    Phone: '+7 (900) 555-03-37',
    Bays: '9+',
    Task: 'Три филиала, нужен общий склад.\nСейчас ведём всё в таблицах, приёмщики путаются.\nКогда можно посмотреть?',
  },
  { age: 0.9, Service: 'Шиномонтаж 24', City: 'Казань', Name: 'Тимур', Phone: '89005550342', Bays: '1-3', Task: 'Онлайн-запись на сайт' },
  { age: 0.1, Service: 'Гараж 17', City: 'Пермь', Name: 'Юлия', Phone: '+7 900 555-03-51', Bays: '4-8', Task: 'Планирование постов' },
]
