import { mkdir } from 'node:fs/promises'
import path from 'node:path'
import sharp from 'sharp'
import { beforeEach, describe, expect, test } from 'vitest'
import { ClientType, Gender } from '../../../records/clients'
import { DocumentType } from '../../../records/documentSettings'
import { ClientPricingMode, DefectSeverity, FuelLevel, MasterPricingMode } from '../../../records/orders'
import { db } from '../../core/database'
import { storedFilePath } from '../../files/uploads'
import { makeClient, makeVehicle } from '../../sample/builders/clients'
import { makeMaster } from '../../sample/builders/finance'
import { makeDefect, makeDeposit, makeOrder } from '../../sample/builders/orders'
import { documentLogos, documentSettings } from '../../tables/catalogues'
import { newId } from '../../tables/ids'
import { readDocxText, readPdfText } from '../../testing/documentText'
import { openShop } from '../../testing/openShop'
import { type SignedIn, useTestServer } from '../../testing/testServer'

useTestServer()

let accountId: string
let user: SignedIn

beforeEach(async () => {
  ({ accountId, administrator: user } = await openShop())
})

async function print(orderId: string, document: string) {
  const { reply, status, errors } = await user.get(`accounts/${accountId}/auto-service-orders/${orderId}/${document}`)
  expect(status, errors.join()).toBe(200)
  const text = document.endsWith('-pdf') ? readPdfText(reply.rawPayload) : readDocxText(reply.rawPayload)
  return text.replaceAll('\u00a0', ' ')
}

const keepText = (type: DocumentType, notes: string) =>
  db.insert(documentSettings).values({ AccountId: accountId, DocumentType: type, Content: JSON.stringify({ notes }) })

test('PDF and DOCX hold the same, in all letters and with markup as typed', async () => {
  const client = await makeClient(db, accountId, { LastName: 'Әбдіқұлов & <b>Ко</b>', FirstName: 'გიორგი', MiddleName: 'Արմեն', Phone: '+7 701' })
  const order = await makeOrder(db, accountId, {
    ClientId: client,
    VehicleId: await makeVehicle(db, client, { VIN: 'XWEHC512BB0001234', Mileage: 133_800 }),
    Services: [{ ServiceName: 'Замена\u0007 {{масла}}\nи фильтра' }],
    Parts: [{ Name: 'Свеча', Article: 'LZKR6B', Brand: 'NGK', SalePrice: 350, Quantity: 4 }],
  })
  const about = ['Әбдіқұлов & <b>Ко</b> გიორგი Արմեն', '+7 701', 'LADA Vesta', 'XWEHC512BB0001234', '133 800 км']
  const words = [...about, 'Замена {{масла}}', 'и фильтра', 'NGK LZKR6B', '1 400,00', '2 300,00']
  for (const document of ['work-order', 'completion-act']) {
    for (const format of ['pdf', 'docx']) {
      const text = await print(order, `${document}-${format}`)
      for (const word of words) expect(text, `${document}-${format}`).toContain(word)
    }
  }
})

test('the work order names what the client pays, and nothing of what the shop does', async () => {
  const pay = { MasterId: await makeMaster(db, accountId, { FullName: 'Гусев Павел' }), MasterPricingMode: MasterPricingMode.Price, MasterPrice: 777 }
  const order = await makeOrder(db, accountId, {
    Notes: 'Клиент спорит о ценах',
    WorkOrderNumber: '№ А-17',
    WorkOrderDate: '2031-02-03',
    Services: [
      { ServiceName: 'Сварка', ClientPricingMode: ClientPricingMode.HourlyRate, ClientHourlyRate: 1800.55, ClientHours: 1.5, ...pay },
      { ServiceName: 'Скидка', ClientPrice: -100 },
    ],
    Parts: [{ PurchasePrice: 555, SalePrice: 12.335, Quantity: 3 }],
  })
  const unpaid = await print(order, 'work-order-docx')
  const words = ['Заказ-наряд № А-17 от 03.02.2031', '1,5\nч\n1 800,55\n2 700,83', '−100,00', '12,335\n37,01', 'Итого за работы\n2 600,83', 'Всего\n2 637,84']
  for (const word of words) expect(unpaid).toContain(word)
  for (const word of ['Гусев', '777', '555', 'спорит', 'задаток', 'К оплате']) expect(unpaid).not.toContain(word)

  await makeDeposit(db, order, { Amount: 3000 })
  const paid = 'Внесённый задаток\n3 000,00\nК оплате\n0,00\nОстаток задатка\n362,16'
  expect(await print(order, 'work-order-docx')).toContain(paid)
  expect(await print(order, 'invoice-docx')).toContain(paid)
})

describe('the contract', () => {
  const person = {
    PassportSeries: '4615',
    PassportNumber: '804127',
    PassportIssuedBy: 'Отделением по району',
    PassportIssuedAt: '2015-03-04',
    PassportDivisionCode: '990-017',
  }
  const company = {
    ClientType: ClientType.LegalEntity,
    OrganizationFullName: 'ООО «Вектор»',
    DirectorPositionGenitive: 'директора',
    DirectorFullNameGenitive: 'Соколовой Анны',
    DirectorGender: Gender.Female,
    ActsOnBasis: 'устава',
  }
  const proprietor = { ClientType: ClientType.IndividualEntrepreneur, LastName: 'Жуков', FirstName: 'Пётр', FullNameGenitive: 'Жукова Петра', ActsOnBasis: 'свидетельства' }
  test.each([
    [person, 'Заказчик, Ежова Марина, паспорт 4615 804127, выдан Отделением по району 04.03.2015, код подразделения 990-017, с другой'],
    [company, 'Заказчик, ООО «Вектор», в лице директора Соколовой Анны, действующей на основании устава, с другой'],
    [{ ...company, DirectorFullNameGenitive: null }, `Заказчик, ООО «Вектор», в лице директора ${'_'.repeat(30)}, действующей на основании устава, с другой`],
    [proprietor, 'Заказчик, в лице индивидуального предпринимателя Жукова Петра, действующего на основании свидетельства, с другой'],
    [{ ...proprietor, FullNameGenitive: null }, 'Заказчик, ИП Жуков Пётр, с другой'],
  ])('introduces %o', async (client, introduction) => {
    expect(await print(await makeOrder(db, accountId, { ClientId: await makeClient(db, accountId, client) }), 'contract-docx')).toContain(introduction)
  })

  test('fills in its two marks, wherever they stand, and is alone in doing so', async () => {
    const notes = 'Цена <СУММА>.\nЕщё раз: <СУММА>, до <ДАТА_ОКОНЧАНИЯ>, <ГОРОД> $&'
    await keepText(DocumentType.Contract, notes)
    await keepText(DocumentType.WorkOrder, notes)
    // Noon in Greenwich is the same day in every zone that has shops.
    const order = await makeOrder(db, accountId, { CreatedAt: '2028-02-29T12:00:00.000Z', Services: [{ ClientPrice: 20_310 }] })
    const sum = '20 310,00 ( двадцать тысяч триста десять ) рублей 00 копеек'
    expect(await print(order, 'contract-docx')).toContain(`Цена ${sum}.\nЕщё раз: ${sum}, до 28.02.2029, <ГОРОД> $&\n`)
    expect(await print(order, 'work-order-docx')).toContain(notes)
  })
})

test('a company signs with a position, and a sole proprietor is named as one', async () => {
  const signedBy = async (client: Parameters<typeof makeClient>[2]) =>
    (await print(await makeOrder(db, accountId, { ClientId: await makeClient(db, accountId, client) }), 'completion-act-docx')).split('Исполнитель').at(-1)!
  expect(await signedBy({ ClientType: ClientType.LegalEntity, OrganizationShortName: 'ООО «Вектор»' })).toMatch(/ООО «Вектор».*должность, подпись, фамилия/s)
  const proprietor = await signedBy({ ClientType: ClientType.IndividualEntrepreneur, LastName: 'Жуков', FirstName: 'Пётр' })
  expect(proprietor).toContain('ИП Жуков Пётр')
  expect(proprietor).not.toContain('должность')
})

test('the acceptance act holds the inspection, or room to write it down', async () => {
  const client = await makeClient(db, accountId)
  const order = await makeOrder(db, accountId, { ClientId: client, VehicleId: await makeVehicle(db, client, { Mileage: 133_800 }) })
  const toFill = ['Домкрат есть / нет', 'Пробег, км', 'Уровень топлива', 'Внешние повреждения', 'Внутренние замечания']
  const byHand = await print(order, 'acceptance-act-docx')
  expect(byHand.match(/Пробег/g)).toHaveLength(1)
  for (const fact of toFill) expect(byHand).toContain(fact)

  const signature = await sharp({ create: { width: 300, height: 120, channels: 3, background: 'white' } }).png().toBuffer()
  const unchecked = { HasSpareWheel: false, HasJack: false, HasFirstAidKit: false, HasFireExtinguisher: false, HasWarningTriangle: false, HasAudioSystem: false }
  const inspection = `accounts/${accountId}/auto-service-orders/${order}/inspection`
  await user.put(inspection, { ...unchecked, FuelLevel: FuelLevel.Empty })
  const begun = await print(order, 'acceptance-act-docx')
  expect(begun).not.toContain('133 800')
  for (const fact of toFill) expect(begun).toContain(fact)

  await user.put(inspection, {
    ...unchecked,
    HasSpareWheel: true,
    Mileage: 0,
    FuelLevel: FuelLevel.Half,
    DamageNotes: 'Скол\nЦарапина',
    ClientSignatureBase64: `data:image/png;base64,${signature.toString('base64')}`,
  })
  const filledIn = await print(order, 'acceptance-act-docx')
  for (const word of ['Пробег 0 км', 'Запасное колесо есть', 'Домкрат нет', 'Уровень топлива ½', 'Внешние повреждения Скол\nЦарапина']) expect(filledIn).toContain(word)
  expect(filledIn).not.toContain('Пробег, км')
  const { reply } = await user.get(`accounts/${accountId}/auto-service-orders/${order}/acceptance-act-pdf`)
  expect(reply.rawPayload.toString('latin1')).toContain('/Subtype /Image')
})

test('every document is headed by the requisites and the logo that the shop has', async () => {
  const logo = newId()
  await mkdir(path.dirname(storedFilePath(logo)), { recursive: true })
  await sharp({ create: { width: 90, height: 40, channels: 4, background: 'green' } }).webp().toFile(storedFilePath(logo))
  const requisites = { OrgName: 'ИП Жукова', INN: '990041735812', KPP: null, Phone: '' }
  await db.insert(documentSettings).values({ AccountId: accountId, DocumentType: DocumentType.ExecutorRequisites, Content: JSON.stringify(requisites) })
  await db.insert(documentLogos).values({ AccountId: accountId, StoredName: logo })
  const order = await makeOrder(db, accountId)
  await makeDefect(db, order, { Description: 'Течь', Severity: DefectSeverity.Critical, RecommendationText: 'Заменить\nсальник' })

  const { reply } = await user.get(`accounts/${accountId}/auto-service-orders/${order}/defect-act-pdf`)
  expect(reply.rawPayload.toString('latin1')).toContain('/Subtype /Image')
  expect(readPdfText(reply.rawPayload)).toMatch(/^ИП ЖуковаИНН 990041735812Акт дефектовки.*ТечьКритичноЗаменитьсальник/)
})

test('every document of an empty order is made, with the texts that the shop has not changed', async () => {
  const order = await makeOrder(db, accountId)
  await keepText(DocumentType.Invoice, '')
  expect(await print(order, 'invoice-pdf')).toContain('Счёт действителен в течение двух банковских дней')
  expect(await print(order, 'completion-act-pdf')).toContain('Акт выполненных работ № 1')
  const contract = await print(order, 'contract-pdf')
  expect(contract).toContain('9. РЕКВИЗИТЫ И ПОДПИСИ СТОРОН')
  expect(contract, 'the name from the sign-up').toContain('Исполнитель, Гараж на Лесной, с одной стороны')
  expect(await print(order, 'defect-act-pdf')).toContain('Акт дефектовки к заказу № 1')
  await user.put(`accounts/${accountId}/auto-service-diagnostic-nodes`, { Nodes: [{ Id: null, Name: 'Тормоза', SortOrder: 1 }] })
  expect(await print(order, 'diagnostic-sheet-pdf')).toMatch(/Диагностический лист к заказу № 1.*Тормоза/)
})
