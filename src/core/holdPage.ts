let changesUnderWay = 0

function askBeforeLeaving(event: Event) {
  // The link of a phone number opens another application, and the page stays; browsers ask all the same.
  const isCall = document.activeElement?.matches('[href^="tel:"], [href^="mailto:"]')
  if (!isCall) event.preventDefault()
}

/** Has the browser ask before it leaves the page: what a change hasn't sent yet would be lost without a word. */
export async function holdPage<Result>(change: Promise<Result>): Promise<Result> {
  changesUnderWay += 1
  window.addEventListener('beforeunload', askBeforeLeaving)
  try {
    return await change
  } finally {
    changesUnderWay -= 1
    if (!changesUnderWay) letPageGo()
  }
}

/** For when the application itself leaves the page. */
export const letPageGo = () => window.removeEventListener('beforeunload', askBeforeLeaving)
