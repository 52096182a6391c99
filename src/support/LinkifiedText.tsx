/** A web address, without the punctuation that ends its sentence. */
const supportLinkPattern = /((?:https?:\/\/|www\.)[^\s<>"']*[^\s<>"'.,;:!?)\]»])/i

/** The runs of a text. Every second one, beginning with the second, is a web address. */
export const splitLinks = (text: string) => text.split(supportLinkPattern)

/** A text as it was typed, in which web addresses can be followed. */
export const LinkifiedText = ({ text }: { text: string }) => (
  <p dir="auto" className="whitespace-pre-wrap wrap-anywhere">
    {splitLinks(text).map((run, place) =>
      place % 2 ? (
        <a key={place} href={/^www\./i.test(run) ? `https://${run}` : run} target="_blank" rel="noopener noreferrer" className="text-accent-ink underline">
          {run}
        </a>
      ) : (
        run
      ),
    )}
  </p>
)
