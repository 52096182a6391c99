/*
 * Shows download links for one platform or for all four, as blocks that a Markdown text can name.
 * The exported components differ in the platforms they pass to Downloads, which draws a
 * DownloadLink for each from the platforms table.
 */
import { IconBrandAndroid, IconBrandApple, IconBrandWindows } from '@tabler/icons-react'
import { operator } from '../../operator'

/** As long as no application is published for a platform, its link leads to the sign-in page: the browser will do. */
const IN_BROWSER = '/login'

/**
 * The keys are also written into data-platform on the links, so renaming one changes the markup
 * that styles and scripts can see.
 */
const platforms = {
  windows: { label: 'Windows', icon: IconBrandWindows, address: IN_BROWSER },
  macos: { label: 'macOS', icon: IconBrandApple, address: IN_BROWSER },
  android: { label: 'Android', icon: IconBrandAndroid, address: IN_BROWSER },
  ios: { label: 'iPhone и iPad', icon: IconBrandApple, address: operator.iosAppStoreUrl },
}

type Platform = keyof typeof platforms

/**
 * The paragraph for versions starts out empty, and its id is fixed. Two of these blocks on one
 * page would repeat that id.
 */
const Downloads = ({ wanted }: { wanted: Platform[] }) => (
  <>
    <ul className="grid list-none gap-3 ps-0 sm:grid-cols-2">
      {wanted.map((platform) => (
        <li key={platform} className="m-0 ps-0">
          <DownloadLink platform={platform} />
        </li>
      ))}
    </ul>
    <p id="downloads-versions" className="mt-3 text-sm text-muted" />
    <script src="/skachat/downloads.js" defer />
  </>
)

/**
 * Both captions are in the markup, 'download' and 'open in the browser'. The component doesn't
 * choose between them; their class names leave that to the styles.
 */
function DownloadLink({ platform }: { platform: Platform }) {
  const { label, icon: Icon, address } = platforms[platform]
  return (
    <a href={address} data-platform={platform} className="download-link">
      <Icon size={28} stroke={1.5} aria-hidden className="shrink-0" />
      <span>
        <span className="block font-semibold text-ink">{label}</span>
        <span className="download-published">Скачать приложение</span>
        <span className="download-awaited">Открыть в браузере</span>
      </span>
    </a>
  )
}

/**
 * The blocks table renders components without props, hence a separate component for each choice of
 * platforms.
 */
export const AllDownloads = () => <Downloads wanted={['windows', 'macos', 'android', 'ios']} />
export const WindowsDownload = () => <Downloads wanted={['windows']} />
export const MacDownload = () => <Downloads wanted={['macos']} />
export const AndroidDownload = () => <Downloads wanted={['android']} />
export const IphoneDownload = () => <Downloads wanted={['ios']} />
