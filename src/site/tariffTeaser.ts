import { markForTranslation } from '../i18n/translate'

/** The plans, from the smallest shop to the largest. */
export const tariffTeaser = [
  { name: markForTranslation('Старт'), size: markForTranslation('1–3 поста'), price: markForTranslation('9 900 ₽/мес') },
  { name: markForTranslation('Сервис'), size: markForTranslation('4–8 постов'), price: markForTranslation('14 900 ₽/мес') },
  { name: markForTranslation('Сеть'), size: markForTranslation('9+ постов'), price: markForTranslation('24 900 ₽/мес') },
]
