import { MarkdownArticle, MissingScreenshot, type PictureProps } from '../guide/MarkdownArticle'
import { operator } from '../operator'
import { blocks } from './blocks/blocks'

const pictures = import.meta.glob('/public/**/*.{png,webp,jpg,svg}')

/**
 * A text as it stands without the application. `{email}` in it becomes the operator's, and so do his other details;
 * a paragraph that is nothing but `{downloads}` becomes that block.
 */
export const StaticArticle = ({ text }: { text: string }) => (
  <MarkdownArticle
    text={text.replace(/\{(\w+)\}/g, (name, key) => (key in operator ? String(operator[key as keyof typeof operator]) : name))}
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
  `/public${src}` in pictures ? <img src={src} alt={alt} loading="lazy" decoding="async" /> : <MissingScreenshot alt={alt} />
