/**
 * The address from which other websites load the widget: that of the service, even if this page was opened at another one.
 * The back end writes it into the page. The development server doesn't; there the page's own address will do.
 */
const bookingWidgetScriptUrl = () => {
  const origin = document.querySelector<HTMLMetaElement>('meta[name="public-origin"]')?.content ?? location.origin
  return `${origin}/widget/booking.js`
}

/** What a shop puts into the page of its website. */
export const buildWidgetSnippet = (accountId: string) =>
  ['<script', `  src="${bookingWidgetScriptUrl()}"`, `  data-account="${accountId}"`, '  defer>', '</script>', '<div id="velkora-booking-root"></div>'].join('\n')
