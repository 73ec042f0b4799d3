/*
 * Lists the themes that the server offers and marks the one that ThemeProvider holds. The raw
 * options are first read into complete entries; each then gets an icon and a line of text by its
 * key, and a swatch in its preview colour with an ink to suit. A tap passes the key to the
 * provider, and the observer redraws the marks from there.
 */
import { observer } from 'mobx-react-lite'
import { asText } from '#core/json/convert.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { luminanceOf, parseHexColor } from '#core/text/hexColor.ts'
import { CheckCircleIcon, DarkIcon, EmptyCircleIcon, MoonIcon, PaletteIcon, SunIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ThemeProvider } from '#unopened/people/settings/ThemeProvider.ts'
import type { NodeProps } from '../SDUIRenderer.tsx'
import styles from '../tiles.module.css'

/**
 * Looked up by the key after reading, which is why `light` stands here and `cool_white` doesn't.
 */
const LOOKS = {
  dark: { Icon: MoonIcon, text: 'Easy on the eyes at night' },
  light: { Icon: SunIcon, text: 'Crisp blue-tinted background' },
  warm_white: { Icon: DarkIcon, text: 'Soft creamy default' },
} as const
const OTHER = { Icon: PaletteIcon, text: 'Custom theme' }

interface ThemeOption {
  readonly key: string
  readonly label: string
  readonly preview: string
}

/**
 * Anything but a list gives no options, and an option without an id or a label is left out rather
 * than shown half empty.
 */
export function readThemeOptions(json: unknown): readonly ThemeOption[] {
  return (Array.isArray(json) ? json : []).filter(isJsonObject).flatMap((option) => {
    const [id, label] = [asText(option.id), asText(option.label)]
    if (id === undefined || label === undefined) return []
    // The server's `cool_white` is the app's `light`. An id of `cool_white` labelled "Cool"
    // without a preview becomes the key `light` with `ffffff`.
    return { key: id === 'cool_white' ? 'light' : id, label, preview: asText(option.preview) ?? 'ffffff' }
  })
}

/** Keeps the choice. The app itself stays light. */
export const SDUIThemeSelector = observer(function SDUIThemeSelector({ node }: NodeProps) {
  const app = useApp()
  const { themeKey, setTheme } = app.get(ThemeProvider)
  return (
    <div className={styles.themes}>
      {readThemeOptions(node.props.options).map(({ key, label, preview }, at) => {
        // The key comes from the server, so only own entries count: a plain lookup of
        // `constructor` would find an inherited member that has no Icon.
        const { Icon, text } = Object.hasOwn(LOOKS, key) ? LOOKS[key as keyof typeof LOOKS] : OTHER
        // White ink is used up to a luminance of about 0.337, where (0.337 + 0.05)² comes to
        // roughly 0.15. A luminance of 1 gives 1.1025, hence the soft dark ink.
        const colour = parseHexColor(preview)
        const isChosen = key === themeKey
        // Capitalised because JSX would take a lower-case name for an HTML tag.
        const Mark = isChosen ? CheckCircleIcon : EmptyCircleIcon
        return (
          <Row
            // biome-ignore lint/suspicious/noArrayIndexKey: two options may mean the same theme
            key={at}
            selected={isChosen}
            lead={
              <span className={styles.swatch} style={{ backgroundColor: colour, color: inkOn(colour) }}>
                <Icon width={18} />
              </span>
            }
            title={label}
            sub={text}
            trail={<Mark color={isChosen ? 'var(--accent)' : 'var(--outline-variant)'} />}
            testId={`theme-${at}`}
            onTap={() => {
              app.platform.haptics.medium()
              setTheme(key)
            }}
          />
        )
      })}
    </div>
  )
})

/** What can be seen on that colour, "#rrggbbaa". */
export const inkOn = (colour: string): string =>
  (luminanceOf(colour) + 0.05) ** 2 <= 0.15 ? 'rgb(255 255 255 / 90%)' : 'var(--ink-soft)'
