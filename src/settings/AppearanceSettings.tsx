/*
 * Draws two cards, one for the text size and one for the colour theme, from the tables in themes
 * and the choice held by the theme context. A click on a tile calls a setter from useTheme, and
 * the new key comes back through the same hook and marks the tile, so no choice is kept here. The
 * theme card splits one table into a light and a dark group that share one current key. Each theme
 * tile paints its preview with its own swatch, not with the active theme.
 */
import { IconCheck } from '@tabler/icons-react'
import { translate } from '../i18n/translate'
import { withSoftHyphens } from '../i18n/withSoftHyphens'
import { Kicker } from '../ui/Card'
import { ChoiceTile } from './ChoiceTile'
import { SettingsCard } from './SettingsCard'
import { useTheme } from './ThemeProvider'
import { textSizes, type ThemeKey, themes } from './themes'

/**
 * Taken from the table itself, so a field added there reaches this type without a second
 * declaration.
 */
type Theme = (typeof themes)[number]

/** Text size and colours of this browser. */
export function AppearanceSettings() {
  // Both setters change the page at once and try to store the key themselves, so these cards need
  // no save button and no saving state.
  const { theme, setTheme, textSize, setTextSize } = useTheme()
  // In the size grid a column is at least 12rem wide, or 100% where the card is narrower: in 10rem
  // of space the minimum becomes 10rem, and the tile fits instead of overflowing. The sample words
  // get their size inline, so each tile shows its own size whatever is chosen now.
  return (
    <>
      <SettingsCard
        title={translate('Размер текста')}
        description={translate(
          'Меняет кегль и отступы во всём интерфейсе — от компактного, где на экран влезает больше строк, до крупного.',
        )}
        wide
      >
        <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,12rem),1fr))] gap-3">
          {textSizes.map(({ key, name, hint, samplePx }) => (
            <ChoiceTile key={key} chosen={key === textSize} onClick={() => setTextSize(key)}>
              <span className="flex min-h-8 items-center font-medium" style={{ fontSize: samplePx }}>
                {translate('Заказ-наряд')}
              </span>
              <TileTexts name={name} hint={hint} chosen={key === textSize} />
            </ChoiceTile>
          ))}
        </div>
      </SettingsCard>

      <SettingsCard
        title={translate('Цветовая тема')}
        description={translate(
          'Меняет акцентный цвет и подложку во всём интерфейсе. Тема сохраняется для этого браузера — у других сотрудников останется своя.',
        )}
        wide
      >
        <ThemePickerGroup title={translate('Светлые')} themes={themes.filter(({ dark }) => !dark)} current={theme} onPick={setTheme} />
        <ThemePickerGroup title={translate('Тёмные')} themes={themes.filter(({ dark }) => dark)} current={theme} onPick={setTheme} />
        <div className="border-t border-line pt-4">
          <Kicker>{translate('Что меняется')}</Kicker>
          <p className="mt-1 text-muted">
            {translate(
              'Акцентный цвет (кнопки, активные пункты меню, ссылки, теги статусов), фон страницы и оттенок серых. Цвета ошибок и успеха одинаковы во всех темах — они означают состояние, а не оформление.',
            )}
          </p>
        </div>
      </SettingsCard>
    </>
  )
}

interface ThemePickerGroupProps {
  title: string
  /**
   * One half of the table, already filtered by dark and still in the table's order.
   */
  themes: Theme[]
  /**
   * May belong to the other group; then no tile of this one is pressed.
   */
  current: ThemeKey
  onPick: (key: ThemeKey) => void
}

function ThemePickerGroup({ title, themes: group, current, onPick }: ThemePickerGroupProps) {
  // Here auto-fill keeps the empty columns, so tiles of a short group don't stretch as they would
  // with auto-fit. The dots use their colour as the React key, so accent, tint and page have to
  // differ within a theme.
  return (
    <div>
      <Kicker>{title}</Kicker>
      <div className="mt-2 grid grid-cols-[repeat(auto-fill,minmax(min(100%,9.25rem),1fr))] gap-3">
        {group.map(({ key, name, hint, swatch }) => (
          <ChoiceTile key={key} chosen={key === current} onClick={() => onPick(key)} className="flex gap-3 sm:flex-col sm:gap-2">
            <ThemeSwatchPreview swatch={swatch} />
            <span className="flex min-w-0 grow flex-col gap-2">
              <TileTexts name={name} hint={hint} chosen={key === current} />
              <span aria-hidden className="mt-auto flex gap-1.5">
                {[swatch.accent, swatch.tint, swatch.page].map((color) => (
                  <span key={color} className="size-3 rounded-full border border-faint" style={{ background: color }} />
                ))}
              </span>
            </span>
          </ChoiceTile>
        ))}
      </div>
    </div>
  )
}

/**
 * The tables hold untranslated names and hints; they are translated here, at each render. The tick
 * is hidden from screen readers because the tile's aria-pressed already tells them the choice.
 */
function TileTexts({ name, hint, chosen }: { name: string; hint: string; chosen: boolean }) {
  return (
    <span>
      <span className="flex items-center gap-1.5 font-semibold">
        {withSoftHyphens(translate(name), 9)}
        {chosen && <IconCheck size={18} stroke={2} aria-hidden className="shrink-0 text-accent-ink" />}
      </span>
      <span className="block text-xs text-muted">{withSoftHyphens(translate(hint))}</span>
    </span>
  )
}

/** A screen of the application in miniature: the menu, and beside it a sheet and a button. It doesn't grow with the text. */
function ThemeSwatchPreview({ swatch: { accent, page, surface, tint, ink } }: Pick<Theme, 'swatch'>) {
  // The height is fixed and what overflows is cut, so count before adding a bar. The menu needs 16
  // of padding, 24 of bars and 18 of gaps, which is 58px; the right side needs 16 + 6 + 6 + 30 + 6
  // + 6 = 70px of the 76, and one more bar with its gap would make it 82.
  return (
    <span aria-hidden className="flex h-[76px] w-2/5 shrink-0 gap-[8px] overflow-hidden rounded-small border border-line sm:w-full" style={{ background: page }}>
      <span className="flex w-[30%] flex-col gap-[6px] p-[8px]" style={{ background: surface }}>
        <Bar color={accent} className="w-2/3" />
        <Bar color={tint} />
        <Bar color={ink} className="w-4/5 opacity-18" />
        <Bar color={ink} className="w-3/5 opacity-18" />
      </span>
      <span className="flex grow flex-col gap-[6px] py-[8px] pe-[8px]">
        <Bar color={ink} className="w-1/2 opacity-30" />
        <span className="flex grow flex-col gap-[6px] rounded-[4px] p-[6px]" style={{ background: surface }}>
          <Bar color={ink} className="w-3/4 opacity-18" />
          <Bar color={ink} className="w-1/2 opacity-18" />
        </span>
        <Bar color={accent} className="w-1/3" />
      </span>
    </span>
  )
}

/**
 * A bar without a width class fills its column, since a flex column stretches its children;
 * shrink-0 keeps the 6px when space is short.
 */
const Bar = ({ color, className = '' }: { color: string; className?: string }) => (
  <span className={`h-[6px] shrink-0 rounded-full ${className}`} style={{ background: color }} />
)
