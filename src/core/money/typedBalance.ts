import { readTypedRupees } from '#core/money/typedAmount.ts'

/** What somebody is to hold from now on, in rupees. A forgotten amount is none: it would take all cash from him. */
export const typedBalance = (text: string): number | undefined => (/\d/.test(text) ? readTypedRupees(text) : undefined)
