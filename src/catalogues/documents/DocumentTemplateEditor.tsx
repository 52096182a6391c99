import { useState } from 'react'
import { DOCUMENT_TEXT_LENGTH, defaultDocumentTexts, type DocumentTemplateContent, type DocumentWithText } from '../../../records/documentSettings'
import { translate } from '../../i18n/translate'
import { Form, type FormProps } from '../../ui/forms/Form'
import { SaveBar } from '../../ui/forms/SaveBar'
import { TextField } from '../../ui/forms/TextField'
import { SheetSection } from '../../ui/SheetSection'
import { documentTemplateConfigs } from './documentTemplateConfigs'
import { StoredSetting } from './StoredSetting'
import { TemplatePlaceholdersHelp } from './TemplatePlaceholdersHelp'

/** The shop's own text in a document, at first the one that documents carry anyway. */
export const DocumentTemplateEditor = ({ type }: { type: DocumentWithText }) => (
  <StoredSetting<DocumentTemplateContent> type={type} failureText={translate('Не удалось загрузить настройки')}>
    {({ notes }, save) => <TemplateForm type={type} stored={notes || defaultDocumentTexts[type]} save={save} />}
  </StoredSetting>
)

interface TemplateFormProps {
  type: DocumentWithText
  stored: string
  save: (template: DocumentTemplateContent) => ReturnType<FormProps<unknown>['send']>
}

function TemplateForm({ type, stored, save }: TemplateFormProps) {
  const { title, description, field, hint, rows, withPlaceholders } = documentTemplateConfigs[type]
  const [notes, setNotes] = useState(stored)

  return (
    <Form send={() => save({ notes })}>
      <SheetSection title={translate(title)} description={translate(description)}>
        {withPlaceholders && <TemplatePlaceholdersHelp />}
        <TextField label={translate(field)} hint={hint && translate(hint)} rows={rows} maxLength={DOCUMENT_TEXT_LENGTH} value={notes} onChange={setNotes} />
      </SheetSection>
      <SaveBar />
    </Form>
  )
}
