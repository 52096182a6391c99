import { useState } from 'react'
import { DocumentType, type DocumentWithText } from '../../../records/documentSettings'
import { markForTranslation, translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { SettingsSectionLayout } from '../../shell/settings/SettingsSectionLayout'
import { Tabs } from '../../ui/buttons/Tabs'
import { Card } from '../../ui/Card'
import { DocumentTemplateEditor } from './DocumentTemplateEditor'
import { ExecutorRequisitesForm } from './ExecutorRequisitesForm'

const documentTabs: { value: DocumentWithText | typeof DocumentType.ExecutorRequisites; label: string }[] = [
  { value: DocumentType.ExecutorRequisites, label: markForTranslation('Исполнитель') },
  { value: DocumentType.AcceptanceAct, label: markForTranslation('Акт приёмки') },
  { value: DocumentType.WorkOrder, label: markForTranslation('Заказ-наряд') },
  { value: DocumentType.Contract, label: markForTranslation('Договор') },
  { value: DocumentType.CompletionAct, label: markForTranslation('Акт') },
  { value: DocumentType.Invoice, label: markForTranslation('Счёт на оплату') },
]

/** What the shop's printed documents carry: its requisites, its logo, and a text of its own in each. */
export function DocumentsPage() {
  const [current, setCurrent] = useState(documentTabs[0]!.value)

  usePageTitle(translate('Документы'), translate('Шаблоны и реквизиты исполнителя'))

  return (
    <SettingsSectionLayout>
      <Tabs options={documentTabs} chosen={current} onChoose={setCurrent} />
      <Card>
        {current === DocumentType.ExecutorRequisites ? <ExecutorRequisitesForm /> : <DocumentTemplateEditor key={current} type={current} />}
      </Card>
    </SettingsSectionLayout>
  )
}
