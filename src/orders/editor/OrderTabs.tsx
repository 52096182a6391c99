import { Activity, memo, useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { accessRightOf } from '../../../records/modules'
import { OrderStatus } from '../../../records/orders'
import { useModules } from '../../core/ModulesProvider'
import { translate } from '../../i18n/translate'
import { TabButton, TabStrip } from '../../ui/buttons/TabButton'
import { Card } from '../../ui/Card'
import { BegunForms } from '../../ui/forms/BegunForms'
import { Faults, showFault } from '../../ui/forms/faults'
import { LockableFields } from '../../ui/forms/LockableFields'
import { openTab } from './openTabs'
import { type OrderEditorTab, orderEditorTabs } from './orderEditorTabs'
import type { OrderEditor } from './useOrderEditor'
import type { OrderLists } from './useOrderLists'

const FIRST_TAB = 'client'

/** The tabs and their sheet. The address names the current tab. */
export function OrderTabs({ editor }: { editor: OrderEditor & OrderLists }) {
  const { canUse, loaded } = useModules()
  const [query, setQuery] = useSearchParams()
  // Until the account's sub-modules are known, all tabs are there, so that the address finds its own.
  const tabs = orderEditorTabs.filter(({ module }) => !module || !loaded || canUse(module, accessRightOf(module)))
  const current = tabs.find(({ key }) => key === query.get('tab'))?.key ?? FIRST_TAB

  function open(key: string) {
    editor.retryFailed()
    const next = new URLSearchParams(query)
    if (key === FIRST_TAB) next.delete('tab')
    else next.set('tab', key)
    setQuery(next, { replace: true })
  }

  return (
    // What is typed while the order is being stored would be lost with the editor.
    <div inert={editor.saving.isSaving} className="min-w-0">
      <TabStrip>
        {loaded
          ? tabs.map(({ key, label, telemetryId }) => (
              <TabButton key={key} active={key === current} data-telemetry-id={telemetryId} onClick={() => open(key)}>
                {translate(label)}
              </TabButton>
            ))
          : [96, 88, 120, 104, 92].map((width) => (
              <span key={width} aria-hidden style={{ width }} className="m-2 h-6 shrink-0 animate-pulse rounded-small bg-neutral-soft" />
            ))}
      </TabStrip>
      {/* On phones the totals begin below the window: another tab moves nothing in view. */}
      <Card className="p-0 max-sm:min-h-[calc(100dvh-22rem)]">
        {tabs.map((tab) => (
          // A tab that was left keeps what was typed and found there.
          <Activity key={tab.key} mode={tab.key === current ? 'visible' : 'hidden'}>
            <TabContent tab={tab} editor={editor} isCurrent={tab.key === current} />
          </Activity>
        ))}
      </Card>
    </div>
  )
}

interface TabContentProps {
  tab: OrderEditorTab
  editor: OrderEditor & OrderLists
  isCurrent: boolean
}

/** Not redrawn while another tab is open: every key pressed there would redraw the hidden ones. */
const TabContent = memo(
  ({ tab, editor }: TabContentProps) => {
    const { draft, openTabs, obstacle } = editor
    const { faults, begunForms } = openTab(openTabs, tab.key, translate(tab.label))
    const ownObstacle = obstacle?.tab === tab.key ? obstacle : undefined

    // Runs whenever the tab comes into view, too.
    useEffect(() => showFault(faults, ...begunForms.values()), [faults, begunForms, ownObstacle])

    return (
      <LockableFields isLocked={draft.Status === OrderStatus.Closed && !tab.locksItself}>
        <Faults value={faults}>
          <BegunForms value={begunForms}>{tab.content(editor)}</BegunForms>
        </Faults>
      </LockableFields>
    )
  },
  (_, next) => !next.isCurrent,
)
