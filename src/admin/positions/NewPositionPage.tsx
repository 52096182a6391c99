import { useState } from 'react'
import type { Position, PositionCard } from '../../../records/admin'
import { apiClient } from '../../core/requests'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { Form } from '../../ui/forms/Form'
import { PageFormButtons } from '../../ui/forms/SubmitButton'
import { ParentSelect, PositionFields } from './PositionFields'

export function NewPositionPage() {
  const { accountId, goToList } = useNav()
  const positions = useLoaded<Position[]>('api/positions', translate('Не удалось загрузить список должностей'))
  const [values, setValues] = useState({ Name: '', Description: '', ParentId: '' })
  const change = (typed: Partial<typeof values>) => setValues({ ...values, ...typed })

  usePageTitle(translate('Новая должность'), translate('Добавление в организационную структуру'))

  return (
    <Form send={() => apiClient.post<PositionCard>('api/positions', values)} failureText={translate('Не удалось создать должность')} onDone={() => goToList('positions')}>
      <PositionFields
        values={values}
        onChange={change}
        parentField={
          <LoadedContent of={positions} skeleton={<Skeleton rows={1} />}>
            {(tree) => (
              <ParentSelect
                tree={tree}
                hint={translate('Оставьте пустым для создания корневой должности')}
                value={values.ParentId}
                onChange={(ParentId) => change({ ParentId })}
              />
            )}
          </LoadedContent>
        }
      />
      <PageFormButtons backTo={`/accounts/${accountId}/positions`} />
    </Form>
  )
}
