import { and, eq } from 'drizzle-orm'
import {
  defaultDocumentTexts,
  type DocumentSettings,
  documentSettingsBody,
  type DocumentTemplateContent,
  DocumentType,
  type DocumentWithText,
  type ExecutorRequisites,
  readSettingTexts,
} from '../../records/documentSettings'
import type { Queries } from '../core/database'
import { readBody } from '../core/readBody'
import { malformed } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { documentSettings } from '../tables/catalogues'

/** The kind of the row that names the logo's stored file. */
export const LOGO = 6

/** What the shop has stored of one kind; null as long as it has changed nothing. */
export async function showDocumentSettings({ tx, accountId, params }: AccountRequest): Promise<DocumentSettings | null> {
  const type = Object.values(DocumentType).find((each) => String(each) === params.type)
  if (type === undefined) throw malformed()
  const Content = await findContent(tx, accountId, type)
  return Content === undefined ? null : { DocumentType: type, Content }
}

export async function saveDocumentSettings({ tx, accountId, body }: AccountRequest) {
  const settings = readBody(documentSettingsBody, body)
  if (!isObject(settings.Content)) throw malformed()
  await storeContent(tx, accountId, settings.DocumentType, settings.Content)
  return settings
}

function isObject(json: string) {
  try {
    const value: unknown = JSON.parse(json)
    return typeof value === 'object' && value !== null && !Array.isArray(value)
  } catch {
    return false
  }
}

/** What the shop's documents carry. */
export async function findDocumentSettings(tx: Queries, accountId: string) {
  const rows = await tx.select().from(documentSettings).where(eq(documentSettings.AccountId, accountId))
  const contentOf = (type: number) => rows.find((row) => row.DocumentType === type)?.Content
  return {
    shop: readSettingTexts<ExecutorRequisites>(contentOf(DocumentType.ExecutorRequisites)),
    logo: contentOf(LOGO),
    textOf: (type: DocumentWithText) => readSettingTexts<DocumentTemplateContent>(contentOf(type)).notes || defaultDocumentTexts[type],
  }
}

export async function findContent(tx: Queries, accountId: string, type: number) {
  const [row] = await tx
    .select({ Content: documentSettings.Content })
    .from(documentSettings)
    .where(and(eq(documentSettings.AccountId, accountId), eq(documentSettings.DocumentType, type)))
  return row?.Content
}

export const storeContent = (tx: Queries, AccountId: string, type: number, Content: string) =>
  tx
    .insert(documentSettings)
    .values({ AccountId, DocumentType: type, Content })
    .onConflictDoUpdate({ target: [documentSettings.AccountId, documentSettings.DocumentType], set: { Content } })
