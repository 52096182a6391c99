import { IconPlus } from '@tabler/icons-react'
import { useState } from 'react'
import type { ServiceBundle } from '../../../records/catalogues'
import { createServiceBundle, updateServiceBundle } from '../../core/api'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { Button } from '../../ui/buttons/Button'
import { FormDialog } from '../../ui/forms/FormDialog'
import { Switch } from '../../ui/forms/Switch'
import { TextField } from '../../ui/forms/TextField'
import { ServicePickerDialog } from '../services/ServicePickerDialog'
import { BundleItemRow } from './BundleItemRow'
import { bundleItemFromApi, bundleItemToApi, type EditedBundleItem, isNamed, newPartItem, newServiceItem } from './bundleItems'

interface ServiceBundleEditorDialogProps {
  /** Null for a new one. */
  bundle: ServiceBundle | null
  onSaved: (bundle: ServiceBundle) => void
  onClose: () => void
}

/** Holds an unsaved copy of the bundle. */
export function ServiceBundleEditorDialog({ bundle, onSaved, onClose }: ServiceBundleEditorDialogProps) {
  const { accountId = '' } = useNav()
  const [name, setName] = useState(bundle?.Name ?? '')
  const [description, setDescription] = useState(bundle?.Description ?? '')
  const [isActive, setIsActive] = useState(bundle?.IsActive ?? true)
  const [items, setItems] = useState(() => bundle?.Items.map(bundleItemFromApi) ?? [])
  const [isPicking, setIsPicking] = useState(false)

  const addItem = (item: EditedBundleItem) => setItems((present) => [...present, item])

  function send() {
    const body = { Name: name.trim(), Description: description.trim() || null, IsActive: isActive, Items: items.map(bundleItemToApi) }
    return bundle ? updateServiceBundle(accountId, bundle.Id, body) : createServiceBundle(accountId, body)
  }

  return (
    <FormDialog
      title={bundle ? translate('Редактирование комплекса') : translate('Новый комплекс')}
      size="xl"
      disabled={!name.trim() || !items.every(isNamed)}
      send={send}
      failureText={translate('Не удалось сохранить комплекс')}
      onSaved={onSaved}
      onClose={onClose}
    >
      <TextField autoFocus required label={translate('Название')} placeholder={translate('Например, «ТО-1»')} value={name} onChange={setName} />
      <TextField
        rows={2}
        label={translate('Описание (необязательно)')}
        placeholder={translate('Что входит, для какого случая...')}
        value={description}
        onChange={setDescription}
      />
      <Switch checked={isActive} onChange={setIsActive} label={translate('Активен')} />

      <section className="flex flex-col gap-2">
        <h3 className="font-semibold">{translate('Состав комплекса')}</h3>
        {items.length > 0 ? (
          <ul className="divide-y divide-line/70 border-y border-line">
            {items.map((item) => (
              <BundleItemRow
                key={item.key}
                item={item}
                onChange={(change) => setItems((present) => present.map((each) => (each.key === item.key ? ({ ...each, ...change } as EditedBundleItem) : each)))}
                onRemove={() => setItems((present) => present.filter((each) => each.key !== item.key))}
              />
            ))}
          </ul>
        ) : (
          <p className="text-muted">{translate('Пока пусто. Добавьте услугу или запчасть.')}</p>
        )}
      </section>
      <div className="flex flex-wrap gap-2">
        <AddItemButton label={translate('Добавить услугу')} onClick={() => setIsPicking(true)} />
        <AddItemButton label={translate('Добавить запчасть')} onClick={() => addItem(newPartItem())} />
      </div>
      <ServicePickerDialog open={isPicking} onClose={() => setIsPicking(false)} onSelect={(service) => addItem(newServiceItem(service))} />
    </FormDialog>
  )
}

const AddItemButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button variant="dashed" onClick={onClick}>
    <IconPlus stroke={2} />
    {label}
  </Button>
)
