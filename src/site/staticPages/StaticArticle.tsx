import { MarkdownArticle, MissingScreenshot, type PictureProps } from '../guide/MarkdownArticle'
import { blocks } from './blocks/blocks'

const pictures = import.meta.glob('/public/**/*.{png,webp,jpg,svg}')
export const hasPicture = (address: string) => `/public${address}` in pictures

/** A text as it stands without the application. A paragraph that is nothing but `{downloads}` becomes that block. */
export const StaticArticle = ({ text }: { text: string }) => (
  <MarkdownArticle
    text={text}
    picture={Picture}
    components={{
      p({ children }) {
        const Block = typeof children === 'string' ? blocks[children] : undefined
        if (!Block) return <p>{children}</p>
        return (
          <div className="my-6">
            <Block />
          </div>
        )
      },
    }}
  />
)

const Picture = ({ src, alt }: PictureProps) =>
  hasPicture(src) ? <img src={src} alt={alt} loading="lazy" decoding="async" /> : <MissingScreenshot alt={alt} />
