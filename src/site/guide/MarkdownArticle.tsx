/*
 * Turns Markdown into React elements with react-markdown, with GitHub's extensions such as tables.
 * Links, tables and pictures are drawn by the components below, and a caller may replace the
 * picture alone or any element.
 */
import { type ComponentProps, type ComponentType, useState } from 'react'
import Markdown, { type Components } from 'react-markdown'
import remarkGfm from 'remark-gfm'
import { WideBlock } from '../WideBlock'

export interface PictureProps {
  src: string
  alt: string
}

interface MarkdownArticleProps {
  text: string
  /**
   * Screenshot unless given. An img in components wins over it, since components is spread last.
   */
  picture?: ComponentType<PictureProps>
  /** Further elements that are drawn in another way. */
  components?: Components
}

/** Draws an article of the guide or of the website. HTML inside the Markdown stays text. */
export function MarkdownArticle({ text, picture: Picture = Screenshot, components }: MarkdownArticleProps) {
  return (
    <article className="article">
      <Markdown
        remarkPlugins={[remarkGfm]}
        components={{ a: ArticleLink, table: WideTable, img: ({ src, alt = '' }) => <Picture key={src} src={typeof src === 'string' ? src : ''} alt={alt} />, ...components }}
      >
        {text}
      </Markdown>
    </article>
  )
}

/** Other websites open beside the article. */
function ArticleLink({ href, children }: ComponentProps<'a'>) {
  // Addresses that begin with "/" or "#" stay in the same tab; one that begins with "https:" opens
  // a new one.
  const isElsewhere = href && !/^[/#]/.test(href)
  return (
    <a href={href} {...(isElsewhere && { target: '_blank', rel: 'noopener noreferrer' })}>
      {children}
    </a>
  )
}

const WideTable = ({ children }: ComponentProps<'table'>) => (
  <WideBlock>
    <table>{children}</table>
  </WideBlock>
)

function Screenshot({ src, alt }: PictureProps) {
  // Belongs to one address: the key={src} above mounts a new Screenshot for another picture, so a
  // failure isn't inherited.
  const [isMissing, setIsMissing] = useState(false)
  if (isMissing) return <MissingScreenshot alt={alt} />
  return <img src={src} alt={alt} loading="lazy" decoding="async" onError={() => setIsMissing(true)} />
}

/**
 * A span, because Markdown sets pictures inside paragraphs, where a div isn't valid.
 */
export const MissingScreenshot = ({ alt }: { alt: string }) => <span className="missing-screenshot">Скриншот появится позже{alt && ` — ${alt}`}</span>
