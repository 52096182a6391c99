import { current } from './current'

/** Between these signs a phone number, an amount or a Russian name keeps its own order within an Arabic sentence. */
export const isolate = (value: string) => (current.language.dir === 'rtl' ? `\u2068${value}\u2069` : value)
