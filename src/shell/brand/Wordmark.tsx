import { currentLanguage } from '../../i18n/languages'

/** The languages that write the product's name in Cyrillic letters. */
const cyrillicLanguages = ['ru', 'kk', 'ky', 'tg', 'be', 'uk']

/** The name in its two colours. */
function brandParts(): [ink: string, accent: string] {
  return cyrillicLanguages.includes(currentLanguage()) ? ['Корва', 'лис'] : ['Korva', 'lis']
}

export const brandLabel = () => brandParts().join('')

export function Wordmark({ className = '' }: { className?: string }) {
  const [ink, accent] = brandParts()
  return (
    <span dir="ltr" className={`leading-tight font-semibold tracking-[-0.01em] text-ink ${className}`}>
      {ink}
      <span className="text-accent-ink">{accent}</span>
    </span>
  )
}
