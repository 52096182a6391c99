import { fetchProtectedFile } from '../../core/protectedFiles'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'

/** A file that the back end gives only to signed-in users, fetched as soon as it is shown. */
export const useProtectedFile = (path: string | null) => useLoaded<Blob>(path, translate('Файл недоступен'), { read: fetchProtectedFile })
