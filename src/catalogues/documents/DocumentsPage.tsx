import { useState } from 'react'
import { DocumentType, type DocumentWithText } from '../../../records/documentSettings'
import { markForTranslation, translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { SettingsSectionLayout } from '../../shell/settings/SettingsSectionLayout'
import { TabButton, TabStrip } from '../../ui/buttons/TabButton'
import { Card } from '../../ui/Card'
import { DocumentTemplateEditor } from './DocumentTemplateEditor'
import { ExecutorRequisitesForm } from './ExecutorRequisitesForm'

const documentTabs: { type: DocumentWithText | typeof DocumentType.ExecutorRequisites; label: string }[] = [
  { type: DocumentType.ExecutorRequisites, label: markForTranslation('Исполнитель') },
  { type: DocumentType.AcceptanceAct, label: markForTranslation('Акт приёмки') },
  { type: DocumentType.WorkOrder, label: markForTranslation('Заказ-наряд') },
  { type: DocumentType.Contract, label: markForTranslation('Договор') },
  { type: DocumentType.CompletionAct, label: markForTranslation('Акт') },
  { type: DocumentType.Invoice, label: markForTranslation('Счёт на оплату') },
]

/** What the shop's printed documents carry: its requisites, its logo, and a text of its own in each. */
export function DocumentsPage() {
  const [current, setCurrent] = useState(documentTabs[0]!.type)

  usePageTitle(translate('Документы'), translate('Шаблоны и реквизиты исполнителя'))

  return (
    <SettingsSectionLayout>
      <TabStrip>
        {documentTabs.map(({ type, label }) => (
          <TabButton key={type} active={type === current} onClick={() => setCurrent(type)}>
            {translate(label)}
          </TabButton>
        ))}
      </TabStrip>
      <Card>
        {current === DocumentType.ExecutorRequisites ? <ExecutorRequisitesForm /> : <DocumentTemplateEditor key={current} type={current} />}
      </Card>
    </SettingsSectionLayout>
  )
}
