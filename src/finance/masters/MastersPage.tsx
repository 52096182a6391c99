import { IconPencil } from '@tabler/icons-react'
import { Link } from 'react-router'
import type { Master } from '../../../records/finance'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { useAccountPath } from '../../shell/useAccountPath'
import { useListView } from '../../shell/useListView'
import { LinkButton } from '../../ui/buttons/Button'
import { DeleteButton } from '../../ui/buttons/DeleteButton'
import { Card } from '../../ui/Card'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { ListFrame } from '../../ui/lists/ListFrame'
import { RecordList, type Sort } from '../../ui/lists/RecordList'
import { SearchField } from '../../ui/lists/SearchField'
import { searchRows } from '../../ui/lists/searchRows'
import { sortRows } from '../../ui/lists/sortRows'
import { useWholeList } from '../../ui/lists/useWholeList'
import { NoValue } from '../../ui/NoValue'

type MasterView = Sort<'FullName'> & { search: string }

/** The shop's masters, who are named on service lines and paid for them. */
export function MastersPage() {
  const path = `${useAccountPath()}/auto-service-masters`
  const [view, changeView] = useListView<MasterView>({ search: '', sort: 'FullName', dir: 'asc' })
  const masters = useWholeList(path, translate('Ошибка загрузки'), view, findMasters)

  usePageTitle(translate('Мастера'), translate('Тарификация и учёт работ'))

  const deleteButton = (master: Master, title: string) => (
    <DeleteButton
      title={title}
      question={translate('Удалить мастера «{name}»?', { name: master.FullName })}
      path={`${path}/${master.Id}`}
      onDeleted={() => masters.remove(master.Id)}
    />
  )

  return (
    <ListFrame
      list={masters}
      search={<SearchField value={view.search} onChange={(search) => changeView({ search })} placeholder={translate('Поиск по ФИО или телефону…')} />}
      actions={<NewMasterButton />}
      empty={<NoMasters isFiltered={view.search !== ''} />}
    >
      <RecordList
        records={masters.items}
        sort={view}
        onSort={changeView}
        columns={[
          { label: translate('ФИО'), sort: 'FullName', width: 'w-[32%]', cell: (master) => <MasterLink master={master} className="hover:underline" /> },
          { label: translate('Телефон'), width: 'w-41', cell: ({ Phone }) => <bdi>{Phone}</bdi> },
          { label: translate('Примечание'), cell: ({ Notes }) => (Notes ? <p dir="auto" className="line-clamp-2 wrap-anywhere">{Notes}</p> : <NoValue />) },
          {
            label: translate('Действия'),
            hidesLabel: true,
            align: 'right',
            width: 'w-24 touch:w-28',
            className: 'whitespace-nowrap',
            cell: (master) => (
              <>
                <EditLink master={master} />
                {deleteButton(master, translate('Удалить'))}
              </>
            ),
          },
        ]}
        nameOf={({ FullName }) => FullName}
        card={(master) => (
          <Card className="relative flex items-baseline justify-between gap-2 p-3 hover:border-faint">
            <div className="min-w-0">
              <MasterLink master={master} className="after:absolute after:inset-0" />
              {/* Also below the bin. */}
              <p className="-me-10 text-muted">
                <bdi>{master.Phone}</bdi>
              </p>
            </div>
            {deleteButton(master, translate('Удалить мастера'))}
          </Card>
        )}
      />
    </ListFrame>
  )
}

const findMasters = (masters: Master[], view: MasterView) =>
  sortRows(searchRows(masters, view.search.trim(), ({ FullName }) => [FullName], ({ Phone }) => Phone), view, {})

const useEditorPath = (master: Master) => `/accounts/${useNav().accountId}/masters/${master.Id}/edit`

const MasterLink = ({ master, className }: { master: Master; className: string }) => (
  <Link dir="auto" to={useEditorPath(master)} className={`block font-semibold wrap-anywhere text-accent-ink ${className}`}>
    {master.FullName}
  </Link>
)

const EditLink = ({ master }: { master: Master }) => (
  <Link to={useEditorPath(master)} title={translate('Редактировать')} aria-label={translate('Редактировать')} className="icon-button">
    <IconPencil />
  </Link>
)

const NewMasterButton = () => (
  <LinkButton to={`/accounts/${useNav().accountId}/masters/new`} variant="primary" telemetryId="masters.create">
    {`+ ${translate('Мастер')}`}
  </LinkButton>
)

const NoMasters = ({ isFiltered }: { isFiltered: boolean }) =>
  isFiltered ? (
    <EmptyState title={translate('Ничего не найдено')} hint={translate('Попробуйте изменить запрос')} />
  ) : (
    <EmptyState title={translate('Мастера пока не добавлены')} hint={translate('Добавьте первого мастера автосервиса')} />
  )
