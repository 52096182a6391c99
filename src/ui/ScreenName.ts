import { createContext } from 'react'

/** What the page or dialog around is called. Empty on public pages, where nothing is stored that somebody could miss. */
export const ScreenName = createContext('')
