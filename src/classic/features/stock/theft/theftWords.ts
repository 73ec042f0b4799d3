import { formatRupees } from '#core/money/rupees.ts'

export const SHOWN_MS = 4000

export const rupeesOf = (rupees: number): string => formatRupees(rupees, { paise: 'rounded', minus: '-₹' })

/** "Error: …", while something couldn't be loaded. */
export const errorOf = ({ why }: { readonly why: string | undefined }): string | undefined => why && `Error: ${why}`
