import type { ClientPlatform } from '../../records/identity'
import type { ClientVersion } from '../../records/operator'
import { useLoaded } from '../core/useLoaded'

interface ClientAppVersion {
  version: string
  url: string
}

/** The current release of one client application; undefined while there is none to download. */
export function useClientVersion(platform: ClientPlatform): ClientAppVersion | undefined {
  const { data } = useLoaded<ClientVersion>(`api/clients/version?platform=${platform}`, '')
  const version = data?.Version?.trim()
  const url = data?.DownloadUrl?.trim()
  return version && url ? { version, url } : undefined
}
