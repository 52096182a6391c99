import type { ReactNode } from 'react'
import type { Position } from '../../../records/admin'
import { translate } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { FormField } from '../../ui/forms/FormField'
import { Select } from '../../ui/forms/inputs'
import { TextField } from '../../ui/forms/TextField'
import { flattenPositionTree } from './positionTree'

export interface PositionForm {
  Name: string
  Description: string
  /** "" for a root. */
  ParentId: string
}

interface PositionFieldsProps {
  values: PositionForm
  onChange: (change: Partial<PositionForm>) => void
  /** Chooses what the position stands below. */
  parentField: ReactNode
}

export const PositionFields = ({ values, onChange, parentField }: PositionFieldsProps) => (
  <div className="grid items-start gap-4 lg:grid-cols-2">
    <Card className="flex flex-col gap-4">
      <CardTitle>{translate('Параметры')}</CardTitle>
      <TextField
        required
        label={translate('Название')}
        error={!values.Name.trim() && translate('Введите название должности')}
        placeholder={translate('Например: Мастер-приёмщик')}
        value={values.Name}
        onChange={(Name) => onChange({ Name })}
      />
      <TextField
        rows={3}
        label={translate('Описание')}
        placeholder={translate('Краткое описание должности')}
        value={values.Description}
        onChange={(Description) => onChange({ Description })}
      />
    </Card>
    <Card>
      <CardTitle className="mb-4">{translate('Расположение в структуре')}</CardTitle>
      {parentField}
    </Card>
  </div>
)

interface ParentSelectProps {
  tree: Position[]
  /** The position itself, which can't stand below itself. */
  exceptId?: string
  hint: string
  value: string
  onChange: (parentId: string) => void
}

export const ParentSelect = ({ tree, exceptId, hint, value, onChange }: ParentSelectProps) => (
  <FormField label={translate('Родительская должность')} hint={hint}>
    <Select value={value} onChange={({ target }) => onChange(target.value)}>
      <option value="">{translate('— Корневая (без родителя)')}</option>
      {flattenPositionTree(tree, exceptId).map(({ id, name, depth }) => (
        <option key={id} value={id}>
          {'—\u00a0'.repeat(depth) + name}
        </option>
      ))}
    </Select>
  </FormField>
)
