import sharp from 'sharp'
import type { Picture } from './printedDocument'

/** Pixels for each point of paper: sharp enough in print. */
const DENSITY = 4
/** Small pictures aren't enlarged beyond their size on a screen: they would get blurred. */
const POINTS_PER_PIXEL = 0.75
/** Some formats are unpacked whole, with four bytes for each pixel: a small file could fill the memory. */
const MOST_PIXELS = 25_000_000

interface Size {
  width: number
  height: number
}

/** A picture of any usual format for a document, on white and no larger than the given size in points. */
export async function fitPicture(source: string | Buffer, most: Size): Promise<Picture> {
  const { data, info } = await sharp(source, { limitInputPixels: MOST_PIXELS })
    .autoOrient()
    .resize({ width: Math.round(most.width * DENSITY), height: Math.round(most.height * DENSITY), fit: 'inside', withoutEnlargement: true })
    .flatten({ background: 'white' })
    .png()
    .toBuffer({ resolveWithObject: true })
  const scale = Math.min(most.width / info.width, most.height / info.height, POINTS_PER_PIXEL)
  return { png: data, width: info.width * scale, height: info.height * scale }
}

/** One that can't be read is left out: the shop still needs its papers. */
export const preparePicture = (source: string | Buffer, most: Size): Promise<Picture | undefined> =>
  fitPicture(source, most).catch((error: unknown) => {
    console.warn('A picture is missing from a document:', error)
    return undefined
  })
