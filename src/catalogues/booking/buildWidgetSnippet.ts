/**
 * Where every website finds the widget: under the service's own address, whichever somebody has the application open at.
 * The back end writes it into the page; the development server doesn't, and has no other.
 */
const bookingWidgetScriptUrl = () => {
  const origin = document.querySelector<HTMLMetaElement>('meta[name="public-origin"]')?.content ?? location.origin
  return `${origin}/widget/booking.js`
}

/** What a shop puts into the page of its website. */
export const buildWidgetSnippet = (accountId: string) =>
  ['<script', `  src="${bookingWidgetScriptUrl()}"`, `  data-account="${accountId}"`, '  defer>', '</script>', '<div id="velkora-booking-root"></div>'].join('\n')
