/** The text face draws Cyrillic and Latin; these scripts bring a face of their own, and Chinese uses the system's. */
const scriptFonts: Record<string, () => Promise<unknown>> = {
  ar: () => Promise.all([import('@fontsource/ibm-plex-sans-arabic/400.css'), import('@fontsource/ibm-plex-sans-arabic/600.css')]),
  hi: () => import('@fontsource-variable/noto-sans-devanagari/wght.css'),
  hy: () => import('@fontsource-variable/noto-sans-armenian/wght.css'),
  ka: () => import('@fontsource-variable/noto-sans-georgian/wght.css'),
}

/** Nobody waits for it: until the face arrives, and if it never does, the system's stands in. */
export function loadScriptFont(languageCode: string) {
  scriptFonts[languageCode]?.().catch(() => {})
}
