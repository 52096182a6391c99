import { IconPlus } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import type { Reply } from '../../core/outcomeOf'
import type { Loaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { SettingsSectionLayout } from '../../shell/settings/SettingsSectionLayout'
import { Button } from '../../ui/buttons/Button'
import { Card, CardTitle } from '../../ui/Card'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { Form } from '../../ui/forms/Form'
import { SavedNotice } from '../../ui/forms/SavedNotice'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { DirectoryRows } from './DirectoryRows'
import { findFault } from './directoryRows'
import type { Directory } from './useDirectory'

export interface DirectoryTexts {
  title: string
  intro: string
  add: string
  emptyTitle: string
  emptyHint: string
  namePlaceholder: string
}

interface DirectoryPageProps<Item> {
  texts: DirectoryTexts
  loaded: Loaded<Item[]>
  placeholderRows: number
  /** The editor. It begins with what is stored: saved without that, it would delete everything. */
  children: (items: Item[]) => ReactNode
}

export function DirectoryPage<Item>({ texts, loaded, placeholderRows, children }: DirectoryPageProps<Item>) {
  const skeleton = (
    <DirectoryCard texts={texts}>
      <Skeleton rows={placeholderRows} />
    </DirectoryCard>
  )
  return (
    <SettingsSectionLayout>
      <div className="max-w-3xl">
        <LoadedContent of={loaded} skeleton={skeleton}>
          {children}
        </LoadedContent>
      </div>
    </SettingsSectionLayout>
  )
}

interface DirectoryEditorProps {
  texts: DirectoryTexts
  directory: Directory
  /** Stores the rows as they are now. */
  save: () => Promise<Reply<unknown>>
  /** Posts can be taken out of use. */
  hasSwitch?: boolean
  addTelemetryId?: string
}

/** A list whose order counts. It is edited as a whole, and saved by one button. */
export function DirectoryEditor({ texts, directory, save, hasSwitch, addTelemetryId }: DirectoryEditorProps) {
  async function checkAndSave() {
    const fault = findFault(directory.rows)
    return fault ? { Errors: [fault] } : save()
  }

  return (
    <Form send={checkAndSave} failureText={translate('Не удалось сохранить справочник')}>
      <SavedNotice>{translate('Справочник сохранён')}</SavedNotice>
      <DirectoryCard
        texts={texts}
        action={
          <Button onClick={directory.add} data-telemetry-id={addTelemetryId}>
            <IconPlus stroke={2} aria-hidden />
            {texts.add}
          </Button>
        }
      >
        {directory.rows.length ? (
          <DirectoryRows directory={directory} namePlaceholder={texts.namePlaceholder} hasSwitch={hasSwitch} />
        ) : (
          <EmptyState title={texts.emptyTitle} hint={texts.emptyHint} />
        )}
        <div className="save-bar -mx-5 -mt-4 px-5">
          <SubmitButton disabled={!directory.isChanged} />
        </div>
      </DirectoryCard>
    </Form>
  )
}

const DirectoryCard = ({ texts, action, children }: { texts: DirectoryTexts; action?: ReactNode; children: ReactNode }) => (
  <Card className="flex flex-col gap-4">
    <div className="flex flex-wrap items-start justify-between gap-3">
      <div className="min-w-0 grow basis-72">
        <CardTitle>{texts.title}</CardTitle>
        <p className="mt-1 text-muted">{texts.intro}</p>
      </div>
      {action}
    </div>
    {children}
  </Card>
)
