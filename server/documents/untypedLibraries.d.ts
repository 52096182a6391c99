/* As much of the libraries as we use: they bring no types. */

declare module 'fontkit' {
  export interface Font {
    postscriptName: string
  }
  export function openSync(path: string): Font
}

declare module 'pdfmake' {
  import type { Font } from 'fontkit'

  export type Content = string | { [property: string]: unknown }
  interface Definition {
    content: Content[]
    footer(page: number, pages: number): Content
    [property: string]: unknown
  }
  const pdfmake: {
    setFonts(fonts: Record<string, Record<'normal' | 'bold', Font>>): void
    setUrlAccessPolicy(isAllowed: (url: string) => boolean): void
    setLocalAccessPolicy(isAllowed: (path: string) => boolean): void
    createPdf(definition: Definition): { getBuffer(): Promise<Uint8Array<ArrayBuffer>> }
  }
  export default pdfmake
}
