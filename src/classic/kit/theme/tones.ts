/** Letters in a colour that is itself too pale to be read. */
export const inkOf = (tone: string): string => `color-mix(in srgb, ${tone} 60%, var(--ink))`

/** What stands behind them, or behind an icon in that colour. */
export const fillOf = (tone: string): string => `rgb(from ${tone} r g b / 10%)`

/** The same for small letters on `fillOf`. */
export const smallInkOf = (tone: string): string => `color-mix(in srgb, ${tone} 42%, var(--ink))`
