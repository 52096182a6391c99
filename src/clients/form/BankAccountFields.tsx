import { translate } from '../../i18n/translate'
import type { BusinessValues } from './clientForm'
import { ClientTextField, type FormPart } from './ClientTextField'

/** Account numbers of companies and of sole proprietors begin differently. */
export function BankAccountFields<Values extends BusinessValues>({ accountExample, ...form }: FormPart<Values> & { accountExample: string }) {
  return (
    <>
      <ClientTextField
        {...form}
        name="bankName"
        label={translate('Банк получателя')}
        placeholder="АО «Пример Банк»"
        className="sm:col-span-2"
      />
      <ClientTextField
        {...form}
        name="accountNumber"
        label={translate('Расчётный счёт')}
        size={20}
        placeholder={accountExample}
        hint={translate('20 цифр')}
        inputMode="numeric"
      />
      <ClientTextField
        {...form}
        name="correspondentAccount"
        label={translate('Корреспондентский счёт')}
        size={20}
        placeholder="30101810..."
        hint={translate('20 цифр')}
        inputMode="numeric"
      />
      <ClientTextField
        {...form}
        name="bik"
        label={translate('БИК')}
        size={9}
        placeholder="044500000"
        hint={translate('9 цифр')}
        inputMode="numeric"
      />
    </>
  )
}
