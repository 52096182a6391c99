import { createContext, type ReactNode, useCallback, useContext, useLayoutEffect, useMemo, useState } from 'react'
import { type TextSizeKey, textSizes, type ThemeKey, themes } from './themes'

interface Appearance {
  theme: ThemeKey
  setTheme: (key: ThemeKey) => void
  textSize: TextSizeKey
  setTextSize: (key: TextSizeKey) => void
}

const ThemeContext = createContext<Appearance | null>(null)

export function useTheme(): Appearance {
  const appearance = useContext(ThemeContext)
  if (!appearance) throw new Error('useTheme вне ThemeProvider')
  return appearance
}

// The script in index.html reads the same entries, so that the first paint shows the choice.
const THEME_STORAGE_KEY = 'velkora_theme'
const TEXT_SIZE_STORAGE_KEY = 'velkora_text_size'

/** Holds the colours and the text size. They belong to the browser, not to the user, and stay after a sign-out. */
export function ThemeProvider({ children }: { children: ReactNode }) {
  const [theme, setTheme] = useStoredChoice(THEME_STORAGE_KEY, 'theme', themes)
  const [textSize, setTextSize] = useStoredChoice(TEXT_SIZE_STORAGE_KEY, 'textSize', textSizes)
  const appearance = useMemo(() => ({ theme, setTheme, textSize, setTextSize }), [theme, setTheme, textSize, setTextSize])
  return <ThemeContext value={appearance}>{children}</ThemeContext>
}

/** The style sheet reads the choice from a data attribute of the document; the default has none. */
function useStoredChoice<Key extends string>(storageKey: string, attribute: 'theme' | 'textSize', table: readonly { key: Key }[]) {
  const [choice, setChoice] = useState(() => readStoredChoice(storageKey, table))

  useLayoutEffect(() => {
    const { dataset } = document.documentElement
    if (choice === 'default') delete dataset[attribute]
    else dataset[attribute] = choice
  }, [attribute, choice])

  const choose = useCallback(
    (key: Key) => {
      setChoice(key)
      try {
        localStorage.setItem(storageKey, key)
      } catch {
        // Without storage the choice lasts until the page is left.
      }
    },
    [storageKey],
  )
  return [choice, choose] as const
}

function readStoredChoice<Key extends string>(storageKey: string, table: readonly { key: Key }[]): Key | 'default' {
  try {
    const stored = localStorage.getItem(storageKey)
    return table.find(({ key }) => key === stored)?.key ?? 'default'
  } catch {
    return 'default'
  }
}
