import type { TSchema } from 'typebox'
import { Compile, type Validator } from 'typebox/compile'
import { IsDateTime } from 'typebox/format'
import type { Read } from '../../records/fields'
import { malformed, Refusal } from './Refusal'

/** The parts of a description that decide how a value is tidied up before it is checked. */
interface Description {
  type?: string
  format?: string
  pattern?: string
  raw?: boolean
  /** What somebody reads who has left the field blank, or typed what it can't hold. */
  refusal?: string
  anyOf?: Description[]
  items?: Description
  properties?: Record<string, Description>
}

const validators = new WeakMap<TSchema, Validator>()

/**
 * Checks a request body against its description in records/. Texts come back trimmed, moments in
 * the form in which they are stored, missing and blank optional fields as null. Fields with a refusal are refused in
 * the order of the description.
 */
export function readBody<Schema extends TSchema>(description: Schema, body: unknown): Read<Schema> {
  const tidied = tidy(description, body)
  let validator = validators.get(description)
  if (!validator) validators.set(description, (validator = Compile(description)))
  if (!validator.Check(tidied)) throw malformed()
  return tidied as Read<Schema>
}

function tidy(description: Description, value: unknown): unknown {
  const optional = description.anyOf?.find((option) => option.type === 'null') && description.anyOf.find((option) => option.type !== 'null')
  if (optional) {
    const tidied = value === undefined || value === null ? null : tidy(optional, value)
    return tidied === '' ? null : tidied
  }
  if (description.type === 'string') {
    const text = tidyText(description, value ?? '')
    const { refusal, pattern = '' } = description
    if (refusal && (text === '' || !new RegExp(pattern).test(String(text)))) throw new Refusal(400, refusal)
    return text
  }
  if (description.properties && isRecord(value)) {
    return Object.fromEntries(Object.entries(description.properties).map(([key, field]) => [key, tidy(field, value[key])]))
  }
  if (description.items && Array.isArray(value)) return value.map((item) => tidy(description.items!, item))
  return value
}

function tidyText({ raw, format, refusal }: Description, value: unknown) {
  if (typeof value !== 'string') return value
  if (value.includes('\0')) throw malformed()
  if (raw) return value
  const text = value.trim()
  return format === 'date-time' && text ? readMoment(text, refusal) : text
}

function readMoment(text: string, refusal?: string) {
  const moment = new Date(text)
  // A date alone would roll over: 31 February is no 2 March.
  if (!IsDateTime(text) || Number.isNaN(moment.getTime())) throw refusal ? new Refusal(400, refusal) : malformed()
  return moment.toISOString()
}

export const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null && !Array.isArray(value)
