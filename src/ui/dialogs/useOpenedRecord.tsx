import { Fragment, type ReactNode, useState } from 'react'

/**
 * Which record of a list is open in its dialog; null stands for a new one. In a narrow window the list can be used on beside
 * the dialog: each record gets a dialog of its own there, or one would be saved over another.
 *
 *     const editor = useOpenedRecord<ServicePost>()
 *     <Button onClick={() => editor.open(null)}>…
 *     {editor.show((post) => <PostDialog post={post} onClose={editor.close} />)}
 */
export function useOpenedRecord<Row extends { Id: string }>() {
  const [opened, setOpened] = useState<{ record: Row | null } | null>(null)
  return {
    open: (record: Row | null) => setOpened({ record }),
    close: () => setOpened(null),
    /** Once the record is deleted, its dialog goes with it. */
    closeDeleted: (id: string) => setOpened((present) => (present?.record?.Id === id ? null : present)),
    show: (dialog: (record: Row | null) => ReactNode) => opened && <Fragment key={opened.record?.Id}>{dialog(opened.record)}</Fragment>,
  }
}
