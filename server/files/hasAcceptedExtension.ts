import path from 'node:path'
import { attachmentExtensions } from '../../records/attachments'

/** Whether tasks for the developers and support messages take a file of this name. */
export const hasAcceptedExtension = (fileName: string) => attachmentExtensions.includes(path.extname(fileName).slice(1).toLowerCase())
