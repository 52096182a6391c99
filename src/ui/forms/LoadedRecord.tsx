import type { ReactNode } from 'react'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { LinkButton } from '../buttons/Button'
import { Card } from '../Card'
import { LoadedContent } from '../feedback/LoadedContent'
import { Skeleton } from '../feedback/Skeleton'

interface LoadedRecordProps<Content> {
  /** The record's address at the back end. */
  path: string
  failureText: string
  /** The list that leads to the record. */
  backTo: string
  backLabel?: string
  /** The record's editor. It begins with what is stored: until that is here there is nothing to save. */
  children: (record: Content) => ReactNode
}

export function LoadedRecord<Content>({
  path,
  failureText,
  backTo,
  backLabel = translate('Назад к списку'),
  children,
}: LoadedRecordProps<Content>) {
  const record = useLoaded<Content>(path, failureText)
  return (
    <>
      <LoadedContent
        of={record}
        skeleton={
          <Card>
            <Skeleton rows={5} />
          </Card>
        }
      >
        {children}
      </LoadedContent>
      {record.error && record.data === null && (
        <LinkButton variant="ghost" className="mt-3" to={backTo}>
          {backLabel}
        </LinkButton>
      )}
    </>
  )
}
