import type { ApiResponse } from '../../../../records/api'
import type { ClientVersion } from '../../../../records/operator'

// Becomes the script of the download pages: their links lead to the applications published last.

const platforms = { windows: 'Windows', macos: 'macOS', android: 'Android', ios: 'iOS' }

function fillDownloadLinks() {
  const versions = new Map<string, string>()

  async function fill(platform: string) {
    const reply = await fetch(`/api/clients/version?platform=${platform}`)
    const { Content: published }: ApiResponse<Partial<ClientVersion>> = await reply.json()
    if (!published?.DownloadUrl) return
    for (const link of document.querySelectorAll<HTMLAnchorElement>(`[data-platform="${platform}"]`)) link.href = published.DownloadUrl
    if (published.Version) versions.set(platform, published.Version)
    showVersions()
  }

  function showVersions() {
    const place = document.getElementById('downloads-versions')
    const known = Object.entries(platforms).filter(([platform]) => versions.has(platform))
    if (place && known.length > 0) place.textContent = `Версии: ${known.map(([platform, label]) => `${label} ${versions.get(platform)}`).join(', ')}.`
  }

  // Without an answer the links stay as they are: they lead somewhere sensible.
  for (const platform of Object.keys(platforms)) fill(platform).catch(() => {})
}

fillDownloadLinks()
