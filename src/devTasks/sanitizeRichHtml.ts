import createPurifier from 'dompurify'

export const richTextAllowedTags = [
  'p', 'br', 'strong', 'b', 'em', 'i', 'u', 's', 'code', 'pre', 'blockquote', 'ul', 'ol', 'li', 'h3', 'a', 'hr',
]

/** A link to anywhere else would lose its address. */
const allowedAddress = /^(?:https?|mailto):/i

/** The address that somebody means who has typed "example.com". */
export const completeAddress = (typed: string) => (allowedAddress.test(typed) ? typed : `https://${typed}`)

const purifier = createPurifier(window)
// A link leaves the reader his page, and tells nobody where he came from.
purifier.addHook('afterSanitizeAttributes', (element) => {
  if (element.tagName !== 'A') return
  element.setAttribute('target', '_blank')
  element.setAttribute('rel', 'noopener noreferrer nofollow')
})

/** Of the HTML that somebody has sent only what a text needs: nothing that runs, and nothing that is loaded. */
export const sanitizeRichHtml = (html: string): string =>
  purifier.sanitize(html, {
    ALLOWED_TAGS: richTextAllowedTags,
    ALLOWED_ATTR: ['href'],
    ALLOW_ARIA_ATTR: false,
    ALLOW_DATA_ATTR: false,
    ALLOWED_URI_REGEXP: allowedAddress,
  })
