import { IconDownload } from '@tabler/icons-react'
import { type ReactNode, useState } from 'react'
import { downloadDocument } from '../../core/documents'
import { DocumentButton } from '../../ui/buttons/DocumentButton'
import { DocumentError } from './DocumentError'

interface PdfDownloadProps {
  /** The document's address at the back end. */
  path: string
  fileName: string
  disabled?: boolean
  children: ReactNode
}

/** Saves a tab's own document. */
export function PdfDownload({ path, fileName, disabled, children }: PdfDownloadProps) {
  const [error, setError] = useState<string | null>(null)
  return (
    <div>
      {error && <DocumentError className="mb-3">{error}</DocumentError>}
      <DocumentButton
        icon={<IconDownload stroke={2} />}
        disabled={disabled}
        action={() => downloadDocument(path, fileName)}
        onError={setError}
        className="max-[24em]:px-2"
      >
        {children}
      </DocumentButton>
    </div>
  )
}
