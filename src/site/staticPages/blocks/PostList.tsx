/*
 * Lists the blog posts and the topic pages, with title and description, as blocks for Markdown
 * texts. Both lists are worked out once, when the module loads.
 */
import { seoPageLinks } from '../../seoPageLinks'
import { staticTexts } from '../staticTexts'

type Text = (typeof staticTexts)[number]

/**
 * For '/blog/12-brakes/' this gives 12. Without a leading digit it would be NaN and spoil the
 * sorting, so posts filters first.
 */
const numberOf = ({ address }: Text) => Number.parseInt(address.slice('/blog/'.length), 10)

/** The newest posts first: their addresses begin with a number. */
const posts = staticTexts.filter(({ address }) => /^\/blog\/\d/.test(address)).toSorted((one, other) => numberOf(other) - numberOf(one))

/**
 * Follows the order of seoPageLinks. A path without a static text adds nothing, and the blog's own
 * page is left out.
 */
const topics = seoPageLinks.flatMap(([path]) => staticTexts.filter(({ address }) => address === path && path !== '/blog/'))

export const PostList = () => <TextList texts={posts} />
export const TopicList = () => <TextList texts={topics} />

const TextList = ({ texts }: { texts: Text[] }) => (
  <ul className="list-none divide-y divide-line ps-0">
    {texts.map(({ address, title, description }) => (
      <li key={address} className="m-0 py-4 ps-0 first:pt-0">
        <a href={address} className="site-text-link text-target text-base">
          {title}
        </a>
        <p className="mt-1 text-sm text-muted">{description}</p>
      </li>
    ))}
  </ul>
)
