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
  skeletonRows: number
  /** What can be set. Until it is known what is stored, there is nothing to save over it. */
  children: (stored: Settings, setStored: (stored: Settings) => void) => ReactNode
}

export function StoredSettingsCard<Settings>({
  path,
  failureText = translate('Не удалось загрузить настройки'),
  skeletonRows,
  children,
  ...card
}: StoredSettingsCardProps<Settings>) {
  const settings = useLoaded<Settings>(path, failureText)
  return (
    <SettingsCard {...card}>
      <LoadedContent of={settings} skeleton={<Skeleton rows={skeletonRows} />}>
        {(stored) => children(stored, (changed) => settings.setData(() => changed))}
      </LoadedContent>
    </SettingsCard>
  )
}
