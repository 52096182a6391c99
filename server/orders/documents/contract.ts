import { type AutoServiceClient, ClientType, Gender } from '../../../records/clients'
import { DocumentType } from '../../../records/documentSettings'
import { orderTotal } from '../../../records/lineAmounts'
import { toClient } from '../../clients/clients'
import { findClient } from '../../clients/findClient'
import { writeDay } from '../../core/days'
import type { AccountRequest } from '../../core/requests'
import { listParagraphs, withSignatures } from '../../documents/blocks'
import type { Paragraph, PrintedDocument } from '../../documents/printedDocument'
import { fullName, listClientRequisites, listShopRequisites, writePassport } from './parties'
import { findPrintedOrder } from './printedOrder'
import { writeSumInWords } from './sumInWords'

export async function describeContract(request: AccountRequest) {
  const { tx, accountId } = request
  const { order, shop, vehicle, prepareLetterhead, createdOn, executorSide, customerSide, textOf, titleOf } = await findPrintedOrder(request)
  // No other document prints the passport.
  const client = order.ClientId ? toClient(await findClient(tx, accountId, order.ClientId)) : null
  const parties = `Исполнитель${inCommas([shop.OrgName])} с одной стороны и Заказчик${inCommas(introduce(client))} с другой стороны`
  const vehicleFacts = vehicle.facts.map(({ label, value }) => `${label === 'VIN' ? label : label.toLowerCase()} ${value}`)
  const car = [vehicle.name, ...vehicleFacts].filter(Boolean).join(', ')
  const subject = [
    'Исполнитель обязуется выполнить работы по обслуживанию и ремонту автомобиля, а Заказчик обязуется принять и оплатить их.',
    ...(car ? [`Автомобиль: ${car}.`] : []),
    `Перечень работ и запасных частей содержит ${titleOf('заказ-наряд', order.WorkOrderNumber, order.WorkOrderDate)}.`,
  ]
  const terms = textOf(DocumentType.Contract)
    .replaceAll('<СУММА>', writeSumInWords(orderTotal(order)))
    .replaceAll('<ДАТА_ОКОНЧАНИЯ>', writeDay(yearAfter(createdOn)))
  return async (): Promise<PrintedDocument> => ({
    title: titleOf('Договор', order.ContractNumber, order.ContractDate),
    letterhead: await prepareLetterhead(),
    content: withSignatures(
      [
        { kind: 'paragraph', text: `${parties} заключили договор о нижеследующем.`, look: 'body' },
        ...listClauses(['1. ПРЕДМЕТ ДОГОВОРА', ...subject.map((clause, at) => `1.${at + 1}. ${clause}`), terms].join('\n')),
      ],
      {
        parties: [{ title: 'Исполнитель', ...listShopRequisites(shop) }, { title: 'Заказчик', ...listClientRequisites(client) }],
        sides: [executorSide, customerSide].map((side) => ({ ...side, name: undefined })),
      },
    ),
  })
}

/** For a name that is written in by hand. */
const lineToFill = '_'.repeat(30)

/** A person by name and passport, anybody else by whoever acts for him. */
function introduce(client: AutoServiceClient | null) {
  if (!client) return []
  const { DirectorPositionGenitive, DirectorFullNameGenitive, DirectorGender, FullNameGenitive, ActsOnBasis } = client
  const basis = ActsOnBasis && `${DirectorGender === Gender.Female ? 'действующей' : 'действующего'} на основании ${ActsOnBasis}`
  switch (client.ClientType) {
    case ClientType.Individual: {
      const passport = writePassport(client)
      return [fullName(client), passport && `паспорт ${passport}`]
    }
    case ClientType.LegalEntity:
      return [fullName(client), ['в лице', DirectorPositionGenitive, DirectorFullNameGenitive || lineToFill].filter(Boolean).join(' '), basis]
    case ClientType.IndividualEntrepreneur:
      return FullNameGenitive ? [`в лице индивидуального предпринимателя ${FullNameGenitive}`, basis] : [fullName(client)]
  }
}

function inCommas(parts: (string | null | undefined)[]) {
  const known = parts.filter(Boolean)
  return known.length ? `, ${known.join(', ')},` : ''
}

/** The contract's sections are headed by lines in capitals. */
const listClauses = (text: string) =>
  listParagraphs(text, 'body').map((line): Paragraph => (isHeading(line.text) ? { ...line, look: 'heading', staysWithNext: true } : line))
const isHeading = (line: string) => /\p{Lu}{3}/u.test(line) && !/\p{Ll}/u.test(line)

/** 29 February gives the 28th. */
const yearAfter = (day: string) => `${Number(day.slice(0, 4)) + 1}${day.slice(4).replace('02-29', '02-28')}`
