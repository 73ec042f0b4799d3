import { toPaise } from '#core/money/rupees.ts'
import type { DailySalesRecord } from './DailySalesRecord.ts'

type Paid = Pick<DailySalesRecord, 'totalCash' | 'totalCard' | 'totalUpi' | 'totalCredit'>

/** How a sheet was paid, to be compared; '' when a list doesn't tell it. */
export function paymentOf({ totalCash, totalCard, totalUpi, totalCredit }: Paid): string {
  const paid = [totalCash, totalCard, totalUpi, totalCredit].map(toPaise)
  return paid.some((paise) => paise !== 0) ? paid.join() : ''
}

/** What was read from a photo alone has no word of it: not that nothing was paid. */
export const isPaymentUnsaid = (sheet: Paid & Pick<DailySalesRecord, 'totalSales'>): boolean =>
  sheet.totalSales > 0 && paymentOf(sheet) === ''

/** All that a sheet brings into the books but its bottles. */
export const moneyKey = (sheet: Paid & Pick<DailySalesRecord, 'totalSales'>): string =>
  `${toPaise(sheet.totalSales)}: ${paymentOf(sheet)}`
