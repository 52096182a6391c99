import { createContext } from 'react'

/**
 * For a record's editor: the forms in it that hold something unsaved or are being sent. What was typed there would be lost with the
 * editor's page. One that is gone from the page no longer counts.
 */
export const BegunForms = createContext<Set<HTMLFormElement> | null>(null)
