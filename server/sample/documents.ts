/*
 * Gives an account two rows of document settings, one with the requisites and one with the notes
 * of a work order, and then a logo. The logo is drawn from an SVG, stored as a PNG under a new id,
 * and that id is what the logo row keeps.
 */
import { mkdir } from 'node:fs/promises'
import path from 'node:path'
import sharp from 'sharp'
import { DocumentType, type ExecutorRequisites } from '../../records/documentSettings'
import type { Queries } from '../core/database'
import { storedFilePath } from '../files/uploads'
import { documentLogos, documentSettings } from '../tables/catalogues'
import { newId } from '../tables/ids'

/** What the sample shop's printed documents carry: its requisites, its logo and a note of its own. */
export async function makeSampleDocuments(tx: Queries, AccountId: string) {
  // Content takes JSON text, so both values are stringified, each in the shape that goes with its
  // DocumentType.
  await tx.insert(documentSettings).values([
    { AccountId, DocumentType: DocumentType.ExecutorRequisites, Content: JSON.stringify(requisites) },
    { AccountId, DocumentType: DocumentType.WorkOrder, Content: JSON.stringify({ notes: workOrderNotes }) },
  ])
  // The file is fully written before its row is inserted, because the row needs the name that
  // drawLogo returns.
  await tx.insert(documentLogos).values({ AccountId, StoredName: await drawLogo() })
}

const requisites: ExecutorRequisites = {
  OrgName: 'ООО «Гараж на Лесной»',
  INN: '9900417358',
  KPP: '990001001',
  OGRNIP: null,
  LegalAddress: 'г. Заречный, Лесная ул., д. 14',
  ActualAddress: 'г. Заречный, Лесная ул., д. 14, стр. 2',
  Phone: '+7 (900) 555-01-00',
  BankName: 'ПАО «Северный кредит»',
  BIK: '044525093',
  AccountNumber: '40702810900000001417',
  CorrAccount: '30101810700000000093',
}

const workOrderNotes = `Гарантия на работы 6 месяцев или 10\u00a0000 км пробега, на запасные части по условиям изготовителя.
Замеченные недостатки сообщите нам сразу: осмотр по гарантии бесплатный и без записи.
Заменённые детали возвращаем по просьбе, храним их три дня.`

/** A gate under a gable with a fir: the house on Лесная. */
async function drawLogo() {
  const storedName = newId()
  const file = storedFilePath(storedName)
  // sharp doesn't create missing directories, and with recursive an existing one is no error.
  await mkdir(path.dirname(file), { recursive: true })
  // The 96-unit drawing is rasterised at the 480 by 480 pixels that the SVG states.
  await sharp(Buffer.from(logo)).png().toFile(file)
  return storedName
}

const logo = `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="480" viewBox="0 0 96 96">
  <path fill="#1f5a43" d="M4 44 48 10l44 34v46H4z"/>
  <path fill="#fff" d="m48 20 9 12h-5l8 11H36l8-11h-5zM20 54h56v36H20z"/>
  <path stroke="#1f5a43" stroke-width="3" d="M20 63h56M20 72h56M20 81h56"/>
</svg>`
