import englishData from '@tesseract.js-data/eng/4.0.0_best_int/eng.traineddata.gz?url'
import corePath from 'tesseract.js-core/tesseract-core-simd-lstm.wasm.js?url'
import workerPath from 'tesseract.js/dist/worker.min.js?url'
import { extractSigns } from './extractSigns'

/** Tried one after the other until something is found: most photos need the first alone. */
const looks = [{ size: 900 }, { size: 900, areLight: true }, { size: 600 }, { size: 1300 }]

/** What `find` sees in the text on a photo. Everything happens in the browser: the photo goes nowhere. */
export async function recognisePhoto(photo: File, find: (text: string) => string | undefined): Promise<string | undefined> {
  const picture = await createImageBitmap(photo)
  const recogniser = await startRecogniser()
  try {
    for (const look of looks) {
      const signs = extractSigns(picture, look)
      const found = signs && find((await recogniser.recognize(signs, { rotateAuto: true })).data.text)
      if (found) return found
    }
    return undefined
  } finally {
    picture.close()
    await recogniser.terminate()
  }
}

/** Its code and data weigh 7 MB and are loaded when first needed. */
async function startRecogniser() {
  const { createWorker, PSM } = await import('tesseract.js')
  const recogniser = await new Promise<Awaited<ReturnType<typeof createWorker>>>((resolve, reject) => {
    const options = {
      workerPath,
      corePath,
      // The worker appends a file name of its own, which does no harm behind a question mark.
      langPath: `${englishData}?`,
      workerBlobURL: false,
      cacheMethod: 'none',
      // Without it a file that can't be loaded would leave us waiting for ever.
      errorHandler: reject,
    }
    createWorker('eng', undefined, options).then(resolve, reject)
  })
  await recogniser.setParameters({ tessedit_pageseg_mode: PSM.SPARSE_TEXT, debug_file: '/dev/null' })
  return recogniser
}
