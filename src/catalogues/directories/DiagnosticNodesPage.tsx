import type { DiagnosticNode } from '../../../records/catalogues'
import { apiClient } from '../../core/requests'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { useAccountPath } from '../../shell/useAccountPath'
import { DirectoryEditor, DirectoryPage, type DirectoryTexts } from './DirectoryEditor'
import { useDirectory } from './useDirectory'

let rowCount = 0
export const nextNodeRowKey = () => `n_${++rowCount}`

/** The parts of a vehicle that a diagnostic sheet goes through. */
export function DiagnosticNodesPage() {
  const path = `${useAccountPath()}/auto-service-diagnostic-nodes`
  const nodes = useLoaded<DiagnosticNode[]>(path, translate('Не удалось загрузить справочник'))
  const texts = {
    title: translate('Узлы автомобиля'),
    intro: translate('Эти узлы попадут в диагностический лист внутри заказ-наряда. Порядок — перетаскиванием.'),
    add: translate('Добавить узел'),
    emptyTitle: translate('Узлов пока нет'),
    emptyHint: translate('Добавьте хотя бы один узел — например, «Двигатель».'),
    namePlaceholder: translate('Название узла'),
  }

  usePageTitle(translate('Узлы диагностики'), translate('Справочник узлов автомобиля для диагностического листа'))

  return (
    <DirectoryPage texts={texts} loaded={nodes} placeholderRows={5}>
      {(stored) => <NodesEditor texts={texts} nodes={stored} path={path} />}
    </DirectoryPage>
  )
}

function NodesEditor({ texts, nodes, path }: { texts: DirectoryTexts; nodes: DiagnosticNode[]; path: string }) {
  const directory = useDirectory(() => nodes.toSorted(byOrder).map(({ Id, Name }) => ({ key: nextNodeRowKey(), id: Id, name: Name, isActive: true })), nextNodeRowKey)

  /** What is left out of the list is deleted. */
  async function save() {
    const { rows } = directory
    const reply = await apiClient.put<DiagnosticNode[]>(path, {
      Nodes: rows.map(({ id, name }, at) => ({ Id: id, Name: name.trim(), SortOrder: at + 1 })),
    })
    if (reply.Content) {
      for (const [at, node] of reply.Content.toSorted(byOrder).entries()) directory.takeStored(rows[at]!, node)
      directory.takeOrder(rows)
    }
    return reply
  }

  return <DirectoryEditor texts={texts} directory={directory} save={save} />
}

const byOrder = (a: DiagnosticNode, b: DiagnosticNode) => a.SortOrder - b.SortOrder
