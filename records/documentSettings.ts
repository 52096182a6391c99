import Type, { type Static } from 'typebox'
import {
  defaultAcceptanceActNotes,
  defaultCompletionActText,
  defaultContractText,
  defaultInvoiceTerms,
  defaultWorkOrderNotes,
} from './documentTexts'
import { oneOf } from './fields'

/** The settings that a shop keeps for its documents, one of each kind. */
export const DocumentType = { ExecutorRequisites: 0, AcceptanceAct: 1, WorkOrder: 2, Contract: 3, CompletionAct: 4, Invoice: 5 } as const
export type DocumentType = (typeof DocumentType)[keyof typeof DocumentType]

export const documentSettingsBody = Type.Object({
  DocumentType: oneOf(DocumentType),
  /** The JSON text of an `ExecutorRequisites` or a `DocumentTemplateContent`, kept as it comes. */
  Content: Type.String({ maxLength: 100_000, raw: true }),
})
export type DocumentSettings = Static<typeof documentSettingsBody>

/** The shop's own data, printed at the head of its documents. */
export interface ExecutorRequisites {
  OrgName: string | null
  INN: string | null
  KPP: string | null
  OGRNIP: string | null
  LegalAddress: string | null
  ActualAddress: string | null
  Phone: string | null
  BankName: string | null
  BIK: string | null
  AccountNumber: string | null
  CorrAccount: string | null
}

/** Leaves room for the signs that JSON writes in two. */
export const DOCUMENT_TEXT_LENGTH = 90_000
/** The text that a shop may change in a document. */
export interface DocumentTemplateContent {
  notes: string
}

/** The texts of a stored setting; whatever isn't a text there counts as missing. */
export function readSettingTexts<Content extends ExecutorRequisites | DocumentTemplateContent>(content = '{}') {
  return Object.fromEntries(listFields(content).filter(([, value]) => typeof value === 'string')) as { [Key in keyof Content]?: string }
}

function listFields(content: string): [string, unknown][] {
  try {
    return Object.entries(JSON.parse(content) ?? {})
  } catch {
    return []
  }
}

export const defaultDocumentTexts = {
  [DocumentType.AcceptanceAct]: defaultAcceptanceActNotes,
  [DocumentType.WorkOrder]: defaultWorkOrderNotes,
  [DocumentType.Contract]: defaultContractText,
  [DocumentType.CompletionAct]: defaultCompletionActText,
  [DocumentType.Invoice]: defaultInvoiceTerms,
}
/** A document with a text that the shop may change. */
export type DocumentWithText = keyof typeof defaultDocumentTexts
