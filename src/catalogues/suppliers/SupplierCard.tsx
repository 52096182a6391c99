import { IconCheck, IconSearch } from '@tabler/icons-react'
import { useState } from 'react'
import { isConnected, type Supplier, type SupplierKeyStatus, type SupplierKeysUpdate } from '../../../records/catalogues'
import { apiClient } from '../../core/requests'
import { currentLanguage, currentLocale } from '../../i18n/languages'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { Badge } from '../../ui/Badge'
import { Button } from '../../ui/buttons/Button'
import { Card, CardTitle } from '../../ui/Card'
import { Form } from '../../ui/forms/Form'
import { FieldGroup, FormField } from '../../ui/forms/FormField'
import { TextInput } from '../../ui/forms/inputs'
import { PasswordInput } from '../../ui/forms/PasswordInput'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { DeliveryPointForm } from './DeliveryPointForm'
import { KeyLabel } from './KeyLabel'

interface SupplierCardProps {
  supplier: Supplier
  status: SupplierKeyStatus
  /** Gets what has changed in the status. */
  onStored: (stored: Partial<SupplierKeyStatus>) => void
  onOpenCatalogue: () => void
}

const noKeys = { Key1: '', Key2: '' }

/** Abbreviations such as API keep their capitals, and so do German nouns. */
const withinSentence = (label: string) =>
  currentLanguage() === 'de' ? label : label.replace(/^\p{Lu}(?!\p{Lu})/u, (letter) => letter.toLocaleLowerCase(currentLocale()))

/** The shop's access to one supplier. Stored keys never come back: a field holds only what was just typed. */
export function SupplierCard({ supplier, status, onStored, onOpenCatalogue }: SupplierCardProps) {
  const path = `${useAccountPath()}/auto-service-supplier-keys`
  const [typed, setTyped] = useState(noKeys)
  const [isStored, setIsStored] = useState(false)
  const [firstKeySaves, setFirstKeySaves] = useState(0)
  const isUsable = isConnected(supplier, status)

  /** What is null stays as it is. */
  const Key1 = typed.Key1.trim() ? typed.Key1 : null
  const Key2 = typed.Key2.trim() ? typed.Key2 : null
  const update: SupplierKeysUpdate = { SupplierCode: supplier.code, Key1, ...(supplier.keyLabels.length > 1 && { Key2 }) }

  function takeStored() {
    onStored({ ...(Key1 && { HasKey1: true }), ...(Key2 && { HasKey2: true }) })
    if (Key1) setFirstKeySaves(firstKeySaves + 1)
    // The next key may have been typed meanwhile.
    setTyped((present) => ({ Key1: present.Key1 === typed.Key1 ? '' : present.Key1, Key2: present.Key2 === typed.Key2 ? '' : present.Key2 }))
    setIsStored(true)
  }

  return (
    <Card className="flex flex-col gap-4">
      <Form send={() => apiClient.put(path, update)} failureText={translate('Ошибка сервера')} onDone={takeStored}>
        <div className={`grid gap-y-4 ${cardColumns}`}>
          <div className="flex min-w-0 items-start gap-3">
            <img src={logoOf(supplier)} alt="" width={44} height={44} className="shrink-0 rounded-button" />
            <div className="min-w-0">
              <CardTitle>{translate(supplier.name)}</CardTitle>
              <p className="truncate text-xs text-muted">{supplier.site}</p>
              <Badge tone={isUsable ? 'accent' : 'muted'} className="mt-1.5">
                {isUsable ? translate('Ключи заданы') : translate('Не подключён')}
              </Badge>
            </div>
          </div>
          <FieldGroup className="xl:row-span-2">
            {supplier.keyLabels.map((label, place) => {
              const [key, isKnown] = place === 0 ? (['Key1', status.HasKey1] as const) : (['Key2', status.HasKey2] as const)
              // Browsers would fill in the password with which the user has signed in here.
              const [Input, autoComplete] = supplier.hasLogin && place === 0 ? [TextInput, 'off'] : [PasswordInput, 'new-password']
              return (
                <FormField key={label} label={<KeyLabel label={translate(label)} mark={isKnown && translate('задан')} />}>
                  <Input
                    autoComplete={autoComplete}
                    placeholder={isKnown ? '••••••••' : translate('Введите {field}', { field: withinSentence(translate(label)) })}
                    value={typed[key]}
                    onChange={({ target }) => {
                      setTyped({ ...typed, [key]: target.value })
                      setIsStored(false)
                    }}
                  />
                </FormField>
              )
            })}
          </FieldGroup>
          <div className="relative flex flex-wrap items-center gap-2 self-end max-sm:mt-2 max-sm:self-stretch max-sm:[&>.button]:grow max-sm:[&>.button]:px-3">
            <SubmitButton disabled={!Key1 && !Key2} />
            <Button disabled={!isUsable} onClick={onOpenCatalogue}>
              <IconSearch stroke={2} className="max-sm:hidden" />
              {translate('Каталог')}
            </Button>
            {/* Its place is kept. On phones that is the gap above the buttons. */}
            <output className="min-h-5 min-w-12 text-success-ink max-sm:absolute max-sm:end-0 max-sm:bottom-full max-sm:min-w-0 max-sm:text-xs">
              {isStored && (
                <span className="flex items-center gap-1">
                  <IconCheck size={18} stroke={2} aria-hidden /> OK
                </span>
              )}
            </output>
          </div>
        </div>
      </Form>
      {supplier.asksDeliveryPoint && status.HasKey1 && (
        <div className={`grid ${cardColumns}`}>
          {/* A new key may open other delivery points, or be the first that opens any. */}
          <DeliveryPointForm key={firstKeySaves} status={status} onStored={onStored} />
        </div>
      )}
    </Card>
  )
}

/** On the left who the supplier is, on the right what he wants to know. Narrower windows need the whole width for the keys. */
const cardColumns = 'xl:grid-cols-[22rem_minmax(0,1fr)] xl:gap-x-6'

const logoOf = ({ code }: Supplier) => new URL(`./logos/${code}.png`, import.meta.url).href
