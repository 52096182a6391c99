import { IconPaperclip } from '@tabler/icons-react'
import { useState } from 'react'
import { isPicture } from '../core/protectedFiles'
import { saveFile } from '../core/saveFile'
import { Button } from '../ui/buttons/Button'
import { AwaitedFile, FilePicture } from '../ui/images/FilePicture'
import { ImageViewer } from '../ui/images/ImageViewer'
import { useProtectedFile } from '../ui/images/useProtectedFile'

interface ProtectedAttachmentProps {
  path: string
  name: string
  /** A picture, too, can be saved without opening it. */
  showsName?: boolean
  /** How high a picture may become. */
  className: string
}

/** One file that the back end gives only to signed-in users: a picture to look at, anything else to save. */
export function ProtectedAttachment({ path, name, showsName = false, className }: ProtectedAttachmentProps) {
  const { data: file, error, reload } = useProtectedFile(path)
  const [isOpen, setIsOpen] = useState(false)
  if (!file) return <AwaitedFile failed={error !== ''} onRetry={reload} />
  return (
    <div className="flex flex-col items-start gap-1">
      {isPicture(file) && <FilePicture file={file} name={name} onOpen={() => setIsOpen(true)} className={className} />}
      {(showsName || !isPicture(file)) && (
        <Button size="sm" variant="ghost" className="-ms-2.5" onClick={() => saveFile(file, name)}>
          <IconPaperclip />
          <span className="min-w-0 wrap-anywhere">{name}</span>
        </Button>
      )}
      <ImageViewer open={isOpen} images={[{ id: path, name, file }]} index={0} onIndex={() => {}} onClose={() => setIsOpen(false)} />
    </div>
  )
}
