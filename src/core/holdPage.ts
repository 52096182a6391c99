let changesUnderWay = 0
const askBeforeLeaving = (event: Event) => event.preventDefault()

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
