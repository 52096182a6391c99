import { markForTranslation } from '../i18n/translate'

/** The keys name the sets of colours in the style sheet; `swatch` draws a theme's preview. */
export const themes = [
  {
    key: 'default',
    name: markForTranslation('Синяя'),
    hint: markForTranslation('Основная тема продукта'),
    dark: false,
    swatch: { accent: '#4c53e8', page: '#f4f5f8', surface: '#ffffff', tint: '#dcdff9', ink: '#1b2230' },
  },
  {
    key: 'cobalt',
    name: markForTranslation('Кобальт'),
    hint: markForTranslation('Приглушённый синий, мягче основной'),
    dark: false,
    swatch: { accent: '#2f4fa0', page: '#f2f4f8', surface: '#ffffff', tint: '#d3e0f9', ink: '#14181f' },
  },
  {
    key: 'graphite',
    name: markForTranslation('Графит'),
    hint: markForTranslation('Нейтральная серая — цвет не отвлекает от данных'),
    dark: false,
    swatch: { accent: '#4b5563', page: '#f4f4f5', surface: '#ffffff', tint: '#e0e4e9', ink: '#17181a' },
  },
  {
    key: 'amber',
    name: markForTranslation('Янтарь'),
    hint: markForTranslation('Тёплая, с бежевой подложкой'),
    dark: false,
    swatch: { accent: '#c2570f', page: '#f7f4f0', surface: '#ffffff', tint: '#f7dcc3', ink: '#1f1b16' },
  },
  {
    key: 'forest',
    name: markForTranslation('Лес'),
    hint: markForTranslation('Зелёная, спокойная'),
    dark: false,
    swatch: { accent: '#2f7d63', page: '#f3f6f4', surface: '#ffffff', tint: '#cfe8dd', ink: '#161a17' },
  },
  {
    key: 'plum',
    name: markForTranslation('Слива'),
    hint: markForTranslation('Фиолетовая, контрастная'),
    dark: false,
    swatch: { accent: '#7c3aed', page: '#f6f4fa', surface: '#ffffff', tint: '#e3d3ff', ink: '#191527' },
  },
  {
    key: 'night',
    name: markForTranslation('Ночь'),
    hint: markForTranslation('Тёмно-синяя, с фирменным акцентом'),
    dark: true,
    swatch: { accent: '#4f6bff', page: '#0f1623', surface: '#18202f', tint: '#1c2748', ink: '#eef1f6' },
  },
  {
    key: 'charcoal',
    name: markForTranslation('Уголь'),
    hint: markForTranslation('Нейтральная тёмная, без цветового шума'),
    dark: true,
    swatch: { accent: '#5d7290', page: '#131519', surface: '#1c1f24', tint: '#242a33', ink: '#eceef1' },
  },
  {
    key: 'emerald',
    name: markForTranslation('Изумруд'),
    hint: markForTranslation('Тёмная с зелёным акцентом'),
    dark: true,
    swatch: { accent: '#10876a', page: '#0e1613', surface: '#16201c', tint: '#12281f', ink: '#e9f1ee' },
  },
  {
    key: 'amethyst',
    name: markForTranslation('Аметист'),
    hint: markForTranslation('Тёмная с фиолетовым акцентом'),
    dark: true,
    swatch: { accent: '#7c5cd6', page: '#131019', surface: '#1c1826', tint: '#241c3a', ink: '#efecf5' },
  },
] as const
export type ThemeKey = (typeof themes)[number]['key']

/** The keys name the sets of measures in the style sheet. */
export const textSizes = [
  { key: 'compact', name: markForTranslation('Компактный'), hint: markForTranslation('Больше строк на экране'), samplePx: 12 },
  { key: 'default', name: markForTranslation('Обычный'), hint: markForTranslation('По умолчанию'), samplePx: 14 },
  { key: 'large', name: markForTranslation('Крупный'), hint: markForTranslation('Легче читать'), samplePx: 16 },
  { key: 'xlarge', name: markForTranslation('Очень крупный'), hint: markForTranslation('Максимальная читаемость'), samplePx: 18 },
] as const
export type TextSizeKey = (typeof textSizes)[number]['key']
