import { IconBrandAndroid, IconBrandApple, IconBrandWindows } from '@tabler/icons-react'
import type { ComponentProps } from 'react'
import { DownloadIconLink } from '../DownloadIconLink'
import { operator } from '../operator'
import { useClientVersion } from '../useClientVersion'

/** The applications for computers and phones, as far as they are released. */
export function InstallAppBlock() {
  const windows = useClientVersion('windows')
  const macos = useClientVersion('macos')
  const android = useClientVersion('android')
  const ios = useClientVersion('ios')
  return (
    <div className="flex gap-2">
      <SiteDownloadIconLink href={windows?.url} version={windows?.version} label="Windows" icon={IconBrandWindows} />
      <SiteDownloadIconLink href={macos?.url} version={macos?.version} label="macOS" icon={IconBrandApple} />
      <SiteDownloadIconLink href={android?.url} version={android?.version} label="Android" icon={IconBrandAndroid} />
      <SiteDownloadIconLink href={ios?.url ?? operator.iosAppStoreUrl} version={ios?.version} label="iOS" icon={IconBrandApple} />
    </div>
  )
}

/** Another website opens beside the page; a file of our own is saved without leaving it. */
function SiteDownloadIconLink(props: ComponentProps<typeof DownloadIconLink>) {
  const isElsewhere = props.href?.startsWith('http')
  return <DownloadIconLink {...props} {...(isElsewhere ? { target: '_blank', rel: 'noopener noreferrer' } : { download: '' })} />
}
