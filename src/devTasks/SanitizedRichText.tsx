import './richText.css'
import { sanitizeRichHtml } from './sanitizeRichHtml'

interface SanitizedRichTextProps {
  /** HTML when it holds a "<", else plain text. */
  text: string
  className?: string
}

export const SanitizedRichText = ({ text, className = '' }: SanitizedRichTextProps) =>
  text.includes('<') ? (
    <div className={`rich-text ${className}`} dangerouslySetInnerHTML={{ __html: sanitizeRichHtml(text) }} />
  ) : (
    <p className={`rich-text whitespace-pre-line ${className}`}>{text}</p>
  )
