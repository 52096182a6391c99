import type { ReactNode } from 'react'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { SettingsCard } from '../SettingsCard'

interface StoredSettingsCardProps<Settings> {
  title: string
  description: string
  /** Where the back end keeps the settings. */
  path: string
  failureText?: string
  /** Until it is known what is stored, the card is as high as with these. */
  blank: Settings
  /** What can be set. Until it is known what is stored, there is nothing to save over it. */
  children: (stored: Settings, setStored: (stored: Settings) => void) => ReactNode
}

export function StoredSettingsCard<Settings>({
  path,
  failureText = translate('Не удалось загрузить настройки'),
  blank,
  children,
  ...card
}: StoredSettingsCardProps<Settings>) {
  const settings = useLoaded<Settings>(path, failureText)
  return (
    <SettingsCard {...card}>
      <LoadedContent of={settings} skeleton={<Place>{children(blank, () => {})}</Place>}>
        {(stored) => children(stored, (changed) => settings.setData(() => changed))}
      </LoadedContent>
    </SettingsCard>
  )
}

/** Keeps the place of the settings, which are there already, but not to be seen. What doesn't fit of the skeleton goes to a hidden second column. */
const Place = ({ children }: { children: ReactNode }) => (
  <div className="relative">
    <div inert className="invisible flex flex-col gap-4">
      {children}
    </div>
    <Skeleton rows={20} className="absolute inset-0 flex-wrap overflow-hidden *:w-full *:grow" />
  </div>
)
