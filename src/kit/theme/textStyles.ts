import type { CSSProperties } from 'react'
import styles from './textStyles.module.css'

type StyleName =
  | 'h1'
  | 'h2'
  | 'h3'
  | 'h4'
  | 'h5'
  | 'h6'
  | 'bodyLarge'
  | 'bodyMedium'
  | 'bodySmall'
  | 'label'
  | 'caption'
  | 'captionBold'
  | 'overline'
  | 'button'
  | 'priceSmall'
  | 'priceMedium'

/** The older screens' named styles, as class names: `className={AppTextStyles.h5}`. */
export const AppTextStyles = styles as Readonly<Record<StyleName, string>>

interface TextStyle {
  color?: string
  weight?: number
  /** A multiple of the size. */
  height?: number
  /** Figures of equal width, for amounts, times and counts that stand in a column. */
  tnum?: boolean
}

const textStyle = (size: number, { color = 'var(--ink)', weight = 400, height, tnum }: TextStyle): CSSProperties => ({
  fontSize: size,
  color,
  fontWeight: weight,
  lineHeight: height,
  fontVariantNumeric: tnum ? 'tabular-nums' : undefined,
})

/** For the one text that no piece of the kit draws: `style={v2TextStyle(15, { weight: 600, tnum: true })}`. */
export const v2TextStyle = (size: number, style: TextStyle = {}) => textStyle(size, style)

/** The same for the chat-first screens; `money` lines up the digits of amounts. */
export const bvTextStyle = (
  color: string,
  size: number,
  { w: weight, height, money: tnum }: { w?: number; height?: number; money?: boolean } = {},
) => textStyle(size, { color, weight, height, tnum })
