import { eq } from 'drizzle-orm'
import type { ExecutorRequisites } from '../../records/catalogues'
import {
  defaultAcceptanceActNotes,
  defaultCompletionActText,
  defaultContractText,
  defaultInvoiceTerms,
  defaultWorkOrderNotes,
  DocumentType,
} from '../../records/documentTexts'
import type { Queries } from '../core/database'
import { documentSettings } from '../tables/catalogues'

/** The kind of the row that names the logo's stored file. */
export const LOGO = 6

const defaultTexts = {
  [DocumentType.AcceptanceAct]: defaultAcceptanceActNotes,
  [DocumentType.WorkOrder]: defaultWorkOrderNotes,
  [DocumentType.Contract]: defaultContractText,
  [DocumentType.CompletionAct]: defaultCompletionActText,
  [DocumentType.Invoice]: defaultInvoiceTerms,
}

/** What the shop's documents carry. */
export async function findDocumentSettings(tx: Queries, accountId: string) {
  const rows = await tx.select().from(documentSettings).where(eq(documentSettings.AccountId, accountId))
  const contentOf = (type: number) => rows.find((row) => row.DocumentType === type)?.Content
  const shop: Partial<Record<keyof ExecutorRequisites, string>> = readTexts(contentOf(DocumentType.ExecutorRequisites))
  return {
    shop,
    logo: contentOf(LOGO),
    textOf: (type: keyof typeof defaultTexts) => readTexts(contentOf(type)).notes || defaultTexts[type],
  }
}

/** The settings are stored as the shop has sent them; whatever isn't a text there counts as missing. */
function readTexts(content = '{}'): Record<string, string> {
  try {
    return Object.fromEntries(Object.entries<unknown>(JSON.parse(content) ?? {}).filter((field): field is [string, string] => typeof field[1] === 'string'))
  } catch {
    return {}
  }
}
