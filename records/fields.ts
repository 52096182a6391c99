import Type, { type Static, type TSchema, type TString } from 'typebox'

/*
 * What the fields of a request may hold. The server refuses anything else as malformed, trims every text
 * and reads a text that was left out as "".
 */

/* The longest texts. The client's fields take no more. */
export const NAME_LENGTH = 500
export const EMAIL_LENGTH = 254
export const TEXT_LENGTH = 20_000
export const PASSWORD_LENGTH = 1000

/** A text that must not be left blank: the server refuses it in these words. */
export const required = (schema: TString, refusal = 'Обязательное поле') => Type.String({ ...schema, refusal })

export const id = Type.String({ maxLength: 100 })
export const name = Type.String({ maxLength: NAME_LENGTH })
export const email = Type.String({ maxLength: EMAIL_LENGTH })
/** "name@domain". What an address may hold beyond that, only its mail server knows. */
export const emailAddress = required(Type.String({ maxLength: EMAIL_LENGTH, pattern: '^[^\\s@,;<>"]+@[^\\s@,;<>"]+$' }), 'Укажите email')
export const text = Type.String({ maxLength: TEXT_LENGTH })
/** Taken exactly as typed: never trimmed. */
export const password = Type.String({ maxLength: PASSWORD_LENGTH, raw: true })
export const flag = Type.Boolean()
/** A calendar day, "YYYY-MM-DD". */
export const day = Type.String({ format: 'date', pattern: '^(?!0000)' })
/** A moment in ISO 8601. */
export const moment = Type.String({ format: 'date-time', pattern: '^(?!0000)' })
export const MOST_MONEY = 999_999_999_999.99
/** Roubles: prices, rates and sums. */
export const money = Type.Number({ minimum: -MOST_MONEY, maximum: MOST_MONEY })
/** Pieces or hours. */
export const quantity = Type.Number({ minimum: -1_000_000, maximum: 1_000_000 })
export const pieces = Type.Integer({ minimum: -1_000_000, maximum: 1_000_000 })
export const wholeNumber = Type.Integer({ minimum: -1_000_000_000, maximum: 1_000_000_000 })

/** May be null or left out; the server reads both, and a blank text, as null. */
export const optional = <Schema extends TSchema>(schema: Schema) => Type.Optional(Type.Union([schema, Type.Null()]))

/** One of an enumeration's numbers. */
export const oneOf = <const Values extends Record<string, number>>(values: Values) =>
  Type.Enum(Object.values(values) as Values[keyof Values][])

/** A request body as the server reads it: every field is there, missing ones are null. */
export type Read<Schema extends TSchema> = Filled<Static<Schema>>

type Filled<Value> = Value extends (infer Item)[]
  ? Filled<Item>[]
  : Value extends object
    ? { [Key in keyof Value]-?: Filled<Exclude<Value[Key], undefined>> }
    : Value
