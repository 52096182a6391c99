import { type AutoServiceClient, clientDisplayName, ClientType, type Vehicle } from '../../../records/clients'
import type { ExecutorRequisites } from '../../../records/documentSettings'
import { writeDay } from '../../core/days'
import { listFacts } from '../../documents/blocks'
import { writeNumber } from '../../documents/figures'
import type { FactGroup, Letterhead } from '../../documents/printedDocument'

export type Shop = Partial<Record<keyof ExecutorRequisites, string>>

export function describeShop(shop: Shop): Letterhead {
  const numbers = listFacts({ ИНН: shop.INN, КПП: shop.KPP, ОГРНИП: shop.OGRNIP }).map(({ label, value }) => `${label} ${value}`)
  const contacts = listFacts({ 'Юридический адрес': shop.LegalAddress, 'Фактический адрес': shop.ActualAddress, Телефон: shop.Phone })
  return { name: shop.OrgName, lines: [...(numbers.length ? [numbers.join(', ')] : []), ...contacts.map(({ label, value }) => `${label}: ${value}`)] }
}

export const describeCustomer = (client: AutoServiceClient | null | undefined): FactGroup => ({
  title: 'Заказчик',
  name: client ? shortName(client) : undefined,
  facts: listFacts({ Телефон: client?.Phone, ИНН: client?.INN }),
})

export const describeVehicle = (vehicle: Vehicle | undefined, mileage: number | null | undefined): FactGroup => ({
  title: 'Автомобиль',
  name: vehicle && `${vehicle.MakeName} ${vehicle.ModelName}`,
  facts: listFacts({
    'Гос. номер': vehicle?.LicensePlate,
    'Год выпуска': vehicle?.Year?.toString(),
    VIN: vehicle?.VIN,
    Пробег: typeof mileage === 'number' ? `${writeNumber(mileage)}\u00a0км` : undefined,
  }),
})

/** The shop as a contract names it. */
export const listShopRequisites = (shop: Shop): FactGroup => ({
  name: shop.OrgName,
  facts: listFacts({
    ИНН: shop.INN,
    КПП: shop.KPP,
    ОГРНИП: shop.OGRNIP,
    'Юридический адрес': shop.LegalAddress,
    'Фактический адрес': shop.ActualAddress,
    Телефон: shop.Phone,
    ...bankDetails(shop),
  }),
})

/** What a payment order asks for. The letterhead names the rest. */
export const describePayee = (shop: Shop): FactGroup => ({
  title: 'Получатель',
  name: shop.OrgName,
  facts: listFacts({ ИНН: shop.INN, КПП: shop.KPP, ...bankDetails(shop) }),
})

const bankDetails = (shop: Shop) => ({ Банк: shop.BankName, БИК: shop.BIK, 'Расчётный счёт': shop.AccountNumber, 'Корр. счёт': shop.CorrAccount })

/** The same for the client; with a passport only where the client was read with it. */
export const listClientRequisites = (client: AutoServiceClient | null | undefined): FactGroup => ({
  name: client ? fullName(client) : undefined,
  facts: client
    ? listFacts({
        Паспорт: writePassport(client),
        ИНН: client.INN,
        КПП: client.KPP,
        ОГРН: client.OGRN,
        ОГРНИП: client.OGRNIP,
        [client.ClientType === ClientType.IndividualEntrepreneur ? 'Адрес регистрации' : 'Юридический адрес']: client.LegalAddress,
        Телефон: client.Phone,
        Банк: client.BankName,
        БИК: client.BIK,
        'Расчётный счёт': client.AccountNumber,
        'Корр. счёт': client.CorrespondentAccount,
      })
    : [],
})

const shortName = (client: AutoServiceClient) => `${client.ClientType === ClientType.IndividualEntrepreneur ? 'ИП ' : ''}${clientDisplayName(client)}`

export const fullName = (client: AutoServiceClient) => (client.ClientType === ClientType.LegalEntity && client.OrganizationFullName) || shortName(client)

export function writePassport({ PassportSeries, PassportNumber, PassportIssuedBy, PassportIssuedAt, PassportDivisionCode }: AutoServiceClient) {
  const number = [PassportSeries, PassportNumber].filter(Boolean).join(' ')
  const issue = [PassportIssuedBy, writeDay(PassportIssuedAt)].filter(Boolean).join(' ')
  return [number, issue && `выдан ${issue}`, PassportDivisionCode && `код подразделения ${PassportDivisionCode}`].filter(Boolean).join(', ')
}
