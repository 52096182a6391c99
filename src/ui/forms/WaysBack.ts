import { createContext } from 'react'

/** For a dialog that gives way to the next one: what leads back to its forms for as long as they hold something unsaved. */
export const WaysBack = createContext<Map<HTMLFormElement, () => void> | null>(null)
