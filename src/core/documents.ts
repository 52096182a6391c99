import { markForTranslation, translate } from '../i18n/translate'
import { apiClient } from './requests'
import { saveFile } from './saveFile'

const documentErrorTexts = {
  /** The back end gives no reason. */
  failed: markForTranslation('Ошибка при формировании документа'),
  network: markForTranslation('Ошибка сети при формировании документа'),
}

type ErrorTexts = Partial<typeof documentErrorTexts>

/** Saves a document that the back end makes. Returns what went wrong, each reason on a line, or null. */
export const downloadDocument = (path: string, fileName: string, texts?: ErrorTexts) =>
  fetchDocument(path, (file) => saveFile(file, fileName), texts)

/**
 * Opens the browser's print dialog with a PDF that the back end makes. Browsers of phones can't show one in the page: there it
 * is saved, and printed from its own application. Returns the same.
 */
export const printDocument = (path: string, fileName: string, texts?: ErrorTexts) =>
  navigator.pdfViewerEnabled === false ? downloadDocument(path, fileName, texts) : fetchDocument(path, printFile, texts)

async function fetchDocument(path: string, handOn: (file: Blob) => void, texts?: ErrorTexts): Promise<string | null> {
  const { failed, network } = { ...documentErrorTexts, ...texts }
  try {
    const { Content: file, Errors } = await apiClient.getFile(path)
    if (!file) return Errors?.join('\n') || translate(failed)
    handOn(file)
    return null
  } catch {
    return translate(network)
  }
}

const PRINT_FRAME_MS = 60_000

function printFile(file: Blob) {
  const frame = document.createElement('iframe')
  frame.className = 'invisible fixed size-0'
  frame.src = URL.createObjectURL(file)
  frame.addEventListener('load', () => {
    // Nobody tells when the print dialog is closed, and it needs the document until then.
    setTimeout(() => {
      frame.remove()
      URL.revokeObjectURL(frame.src)
    }, PRINT_FRAME_MS)
    frame.contentWindow?.print()
  })
  document.body.append(frame)
}
