import { IconSearch } from '@tabler/icons-react'
import { translate } from '../../i18n/translate'
import { TextInput } from '../forms/inputs'

interface SearchFieldProps {
  value: string
  onChange: (text: string) => void
  /** Says what is searched. */
  placeholder: string
  autoFocus?: boolean
  className?: string
}

export function SearchField({ value, onChange, placeholder, autoFocus, className = '' }: SearchFieldProps) {
  return (
    <div className={`relative ${className}`}>
      <IconSearch size={18} stroke={1.75} aria-hidden className="pointer-events-none absolute inset-y-0 start-3 my-auto text-muted" />
      <TextInput
        type="search"
        autoFocus={autoFocus}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        placeholder={placeholder}
        aria-label={translate('Поиск')}
        className="ps-10 [&::-webkit-search-cancel-button]:hidden"
      />
    </div>
  )
}
