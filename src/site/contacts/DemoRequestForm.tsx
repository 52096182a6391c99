/*
 * Collects a visitor's wish for a demonstration and sends it to the back end. Each field has its
 * own state, gathered into one request body only at the moment of sending. Form receives the
 * outcome of submitDemoRequest, which turns refusals and lost connections into the same kind of
 * reply, and calls onSent once there are no errors.
 */
import { useState } from 'react'
import { type DemoRequestBody, demoRequestBays } from '../../../records/operator'
import { createDemoRequest } from '../../core/api'
import { offlineEnvelope } from '../../core/requests'
import { translate, translateRich } from '../../i18n/translate'
import { Form } from '../../ui/forms/Form'
import { FieldGroup } from '../../ui/forms/FormField'
import { Checkbox } from '../../ui/forms/inputs'
import { SegmentedControl } from '../../ui/forms/SegmentedControl'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { TextField } from '../../ui/forms/TextField'

/**
 * The value keeps the hyphen the back end gets, and only the label has an en dash: '4-8' is shown
 * as '4–8'. The fixed direction keeps the lower number first in languages written from right to
 * left.
 */
const baysOptions = demoRequestBays.map((range) => ({ value: range, label: <bdi dir="ltr">{range.replace('-', '–')}</bdi> }))

/** A visitor asks to be shown the application. Whatever he leaves blank, his consent alone is a must. */
export function DemoRequestForm({ onSent }: { onSent: () => void }) {
  // Text fields start as empty strings and are sent that way when left blank, so the request has
  // all its keys.
  const [service, setService] = useState('')
  const [city, setCity] = useState('')
  const [name, setName] = useState('')
  const [phone, setPhone] = useState('')
  // Starts with a range instead of a blank, so a visitor who skips this question sends '4-8'.
  const [bays, setBays] = useState('4-8')
  const [task, setTask] = useState('')
  // Not part of the request: it only decides whether the submit button is enabled.
  const [hasConsented, setHasConsented] = useState(false)

  return (
    <Form
      send={() => submitDemoRequest({ Service: service, City: city, Name: name, Phone: phone, Bays: bays, Task: task })}
      failureText={translate('Не удалось отправить заявку')}
      onDone={onSent}
    >
      <FieldGroup>
        <TextField
          autoComplete="organization"
          label={translate('Сервис')}
          placeholder={translate('ООО «Автосервис Плюс»')}
          value={service}
          onChange={setService}
        />
        <TextField autoComplete="address-level2" label={translate('Город')} placeholder={translate('Казань')} value={city} onChange={setCity} />
        <TextField autoComplete="name" label={translate('Имя')} placeholder={translate('Как к вам обращаться')} value={name} onChange={setName} />
        <TextField type="tel" autoComplete="tel" label={translate('Телефон')} placeholder="+7 (000) 000-00-00" value={phone} onChange={setPhone} />
      </FieldGroup>
      <fieldset className="flex min-w-0 flex-col items-start">
        <legend className="mb-1.5 font-medium">{translate('Постов в сервисе')}</legend>
        <SegmentedControl value={bays} options={baysOptions} onChange={setBays} />
      </fieldset>
      <TextField
        rows={4}
        label={translate('Основная задача')}
        placeholder={translate('Что хотите закрыть в первую очередь: учёт заказов, склад, зарплата мастеров…')}
        value={task}
        onChange={setTask}
      />
      <Checkbox
        required
        checked={hasConsented}
        onChange={({ target }) => setHasConsented(target.checked)}
        label={
          <span>
            {translateRich('Даю <0>согласие на обработку персональных данных</0>', {
              // The key matches the <0> tag in the sentence. The text opens in a new tab because
              // leaving this page would lose what has been typed.
              0: (text) => (
                <a href="/soglasie-pd.html" target="_blank" rel="noopener" className="site-text-link">
                  {text}
                </a>
              ),
            })}
          </span>
        }
      />
      <SubmitButton block disabled={!hasConsented} submitLabel={translate('Отправить заявку')} busyLabel={translate('Отправляем…')} />
    </Form>
  )
}

async function submitDemoRequest(request: DemoRequestBody) {
  // A rejected call becomes a reply with errors of its own, so losing the connection takes the
  // same path as a refusal.
  const reply = await createDemoRequest(request).catch(offlineEnvelope)
  // Several messages become one: ['A', 'B'] turns into ['A. B']. A missing or empty list becomes
  // [], which counts as success; the other properties of the reply pass unchanged.
  return { ...reply, Errors: reply.Errors?.length ? [reply.Errors.join('. ')] : [] }
}
