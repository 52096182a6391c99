import { IconPlus } from '@tabler/icons-react'
import { Button } from '../../../ui/buttons/Button'

/** Stands below a field, for a client, vehicle or master that its list lacks. */
export const AddRecordButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button variant="ghost" size="sm" className="mt-1.5 -ms-2.5" onClick={onClick}>
    <IconPlus stroke={2} />
    {label}
  </Button>
)
