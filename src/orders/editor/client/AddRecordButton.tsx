import { IconPlus } from '@tabler/icons-react'
import { Button } from '../../../ui/Button'

/** Stands below a field whose list lacks the one that has come. In large type its label takes a second line on phones. */
export const AddRecordButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button variant="ghost" size="sm" className="mt-1.5 -ms-2.5 h-auto min-h-control-sm max-w-full" onClick={onClick}>
    <IconPlus stroke={2} />
    <span className="text-start whitespace-normal">{label}</span>
  </Button>
)
