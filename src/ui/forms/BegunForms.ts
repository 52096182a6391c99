import { createContext } from 'react'

/**
 * For a record's editor: the forms in one of its tabs that hold something unsaved or are being sent, each with its faults. What
 * was typed there would be lost with the editor's page. A form that is gone from the page no longer counts.
 */
export const BegunForms = createContext<Map<HTMLFormElement, Set<HTMLElement>> | null>(null)
