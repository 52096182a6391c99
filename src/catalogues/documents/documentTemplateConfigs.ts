import { DocumentType, type DocumentWithText } from '../../../records/documentSettings'
import { markForTranslation } from '../../i18n/translate'

interface DocumentTemplateConfig {
  title: string
  description: string
  /** The label of the text. */
  field: string
  hint?: string
  /** The height of its field, in lines. */
  rows: number
  /** The text has marks that each document fills in. */
  withPlaceholders?: boolean
}

export const documentTemplateConfigs: Record<DocumentWithText, DocumentTemplateConfig> = {
  [DocumentType.AcceptanceAct]: {
    title: markForTranslation('Акт приёмки'),
    description: markForTranslation('Шаблон акта приёмки автомобиля'),
    field: markForTranslation('Примечание'),
    hint: markForTranslation('Текст, который будет напечатан в акте приёмки'),
    rows: 10,
  },
  [DocumentType.WorkOrder]: {
    title: markForTranslation('Заказ-наряд'),
    description: markForTranslation('Шаблон заказ-наряда на выполнение работ'),
    field: markForTranslation('Примечание'),
    hint: markForTranslation('Текст, который будет напечатан в заказ-наряде'),
    rows: 14,
  },
  [DocumentType.Contract]: {
    title: markForTranslation('Договор'),
    description: markForTranslation('Шаблон договора на оказание услуг'),
    field: markForTranslation('Текст договора (разделы 2-9)'),
    rows: 24,
    withPlaceholders: true,
  },
  [DocumentType.CompletionAct]: {
    title: markForTranslation('Акт выполненных работ'),
    description: markForTranslation('Шаблон акта выполненных работ'),
    field: markForTranslation('Юридический текст'),
    hint: markForTranslation('Текст, который будет напечатан в акте выполненных работ после итоговой суммы'),
    rows: 6,
  },
  [DocumentType.Invoice]: {
    title: markForTranslation('Счёт на оплату'),
    description: markForTranslation('Шаблон счёта на оплату'),
    field: markForTranslation('Условия оплаты'),
    hint: markForTranslation('Текст, который будет напечатан в счёте'),
    rows: 6,
  },
}
