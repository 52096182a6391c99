import { type Ref, useRef, useState } from 'react'
import { type RegistrationRequest, SHORTEST_PASSWORD } from '../../../records/identity'
import { reportGoal } from '../../analytics/metrika'
import { registerAccount } from '../../core/api'
import { offlineEnvelope } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { Form } from '../../ui/forms/Form'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { TextField } from '../../ui/forms/TextField'
import { CaptchaWidget } from '../CaptchaWidget'

/** The back end alone judges what was typed: the stars are hints. */
export function RegistrationForm({ onRegistered }: { onRegistered: (email: string) => void }) {
  const [shop, setShop] = useState('')
  const [firstName, setFirstName] = useState('')
  const [lastName, setLastName] = useState('')
  const [email, setEmail] = useState('')
  const [phone, setPhone] = useState('')
  const [password, setPassword] = useState('')
  const trap = useRef<HTMLInputElement>(null)
  /** Until the back end says that it works without one. */
  const [needsCaptcha, setNeedsCaptcha] = useState(true)
  const [captchaToken, setCaptchaToken] = useState('')
  /** Counts the captcha's challenges, each of which is good for one attempt. */
  const [challenge, setChallenge] = useState(0)

  async function register() {
    const registration: RegistrationRequest = {
      AccountName: shop,
      Email: email,
      FirstName: firstName,
      LastName: lastName,
      Phone: phone,
      Password: password,
      CaptchaToken: captchaToken || undefined,
      Website: trap.current?.value || undefined,
    }
    const reply = await registerAccount(registration).catch(offlineEnvelope)
    if (reply.Errors?.length) {
      setCaptchaToken('')
      setChallenge(challenge + 1)
    }
    return reply
  }

  function finish() {
    onRegistered(email)
    reportGoal('registration')
  }

  return (
    <Form send={register} failureText={translate('Ошибка регистрации')} onDone={finish}>
      <TextField
        required
        error={false}
        autoComplete="on"
        label={translate('Название автосервиса')}
        placeholder={translate('ООО «Автосервис Плюс»')}
        value={shop}
        onChange={setShop}
      />
      <div className="grid grid-cols-2 gap-3">
        <TextField required error={false} autoComplete="on" label={translate('Имя')} value={firstName} onChange={setFirstName} />
        <TextField required error={false} autoComplete="on" label={translate('Фамилия')} value={lastName} onChange={setLastName} />
      </div>
      <TextField
        required
        error={false}
        type="email"
        autoComplete="username"
        label="Email"
        placeholder="admin@example.com"
        value={email}
        onChange={setEmail}
      />
      <TextField type="tel" autoComplete="tel" label={translate('Телефон')} placeholder="+7 (000) 000-00-00" value={phone} onChange={setPhone} />
      <TextField
        required
        error={false}
        type="password"
        autoComplete="new-password"
        minLength={SHORTEST_PASSWORD}
        label={translate('Пароль')}
        placeholder={translate('Минимум 6 символов')}
        value={password}
        onChange={setPassword}
      />
      <Trap ref={trap} />
      {needsCaptcha && <CaptchaWidget key={challenge} onToken={setCaptchaToken} onUnavailable={() => setNeedsCaptcha(false)} />}
      <SubmitButton
        block
        disabled={needsCaptcha && !captchaToken}
        submitLabel={translate('Зарегистрироваться')}
        busyLabel={translate('Регистрация...')}
      />
    </Form>
  )
}

/** People neither see nor reach this field; machines fill it in, and so give themselves away. */
const Trap = ({ ref }: { ref: Ref<HTMLInputElement> }) => (
  <label aria-hidden className="absolute -start-[9999px] size-0 overflow-hidden">
    Website
    <input ref={ref} name="website" tabIndex={-1} autoComplete="off" />
  </label>
)
