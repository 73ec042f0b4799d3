import { formatRupees } from '#core/money/rupees.ts'

export const SHOWN_MS = 4000

export const rupeesOf = (rupees: number): string => formatRupees(rupees, { paise: 'rounded', minus: '-₹' })

/** The given colours are too pale for words. */
export const inkOf = (tone: string): string => `color-mix(in srgb, ${tone} 60%, var(--ink))`
export const fillOf = (tone: string): string => `rgb(from ${tone} r g b / 10%)`

/** "Error: …", while something couldn't be loaded. */
export const errorOf = ({ why }: { readonly why: string | undefined }): string | undefined => why && `Error: ${why}`
