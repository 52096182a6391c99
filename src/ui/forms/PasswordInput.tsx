import { IconEye, IconEyeOff } from '@tabler/icons-react'
import { type ComponentProps, useState } from 'react'
import { PASSWORD_LENGTH } from '../../../records/fields'
import { translate } from '../../i18n/translate'
import { IconButton } from '../buttons/IconButton'
import { useFieldLinks } from './FormField'
import { TextInput } from './inputs'

/** A password, which the eye at its end shows. */
export function PasswordInput(props: ComponentProps<typeof TextInput>) {
  const [isShown, setIsShown] = useState(false)
  const { id } = useFieldLinks()
  return (
    <div className="relative">
      <TextInput placeholder="••••••••" maxLength={PASSWORD_LENGTH} {...props} type={isShown ? 'text' : 'password'} className="pe-10" />
      <IconButton
        title={isShown ? translate('Скрыть пароль') : translate('Показать пароль')}
        // Which one, where there are several. The field itself would be read with the password.
        aria-describedby={`${id}label`}
        onClick={() => setIsShown(!isShown)}
        className="absolute inset-y-0 end-1 my-auto"
      >
        {isShown ? <IconEyeOff /> : <IconEye />}
      </IconButton>
    </div>
  )
}
