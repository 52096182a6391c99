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
import { findLogo } from './documentLogo'

/** What the shop has stored of one kind; null as long as it has changed nothing. */
export async function showDocumentSettings({ tx, accountId, params }: AccountRequest): Promise<DocumentSettings | null> {
  const type = Object.values(DocumentType).find((each) => String(each) === params.type)
  if (type === undefined) throw malformed()
  const [stored] = await tx
    .select({ DocumentType: documentSettings.DocumentType, Content: documentSettings.Content })
    .from(documentSettings)
    .where(and(eq(documentSettings.AccountId, accountId), eq(documentSettings.DocumentType, type)))
  return stored ?? null
}

export async function changeDocumentSettings({ tx, accountId, body }: AccountRequest) {
  const settings = readBody(documentSettingsBody, body)
  if (!isObject(settings.Content)) throw malformed()
  await tx
    .insert(documentSettings)
    .values({ AccountId: accountId, ...settings })
    .onConflictDoUpdate({ target: [documentSettings.AccountId, documentSettings.DocumentType], set: { Content: settings.Content } })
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
  const contentOf = (type: DocumentType) => rows.find((row) => row.DocumentType === type)?.Content
  return {
    shop: readSettingTexts<ExecutorRequisites>(contentOf(DocumentType.ExecutorRequisites)),
    logo: await findLogo(tx, accountId),
    textOf: (type: DocumentWithText) => readSettingTexts<DocumentTemplateContent>(contentOf(type)).notes || defaultDocumentTexts[type],
  }
}
