import type { App } from '#core/App.ts'
import type { Around } from '#core/pending/AlreadyWritten.ts'
import { isColleagues } from '#core/pending/EqualEntry.ts'
import { notReadFirst } from '#core/pending/uponNow.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { DepositClient } from './DepositClient.ts'
import type { SubmitCashRequest } from './SubmitCashRequest.ts'

interface Slip extends Pick<SubmitCashRequest, 'totalAmount' | 'slipNumber'> {
  readonly day: IsoDay
  /** Of any unless given. */
  readonly shopId?: string
}

/**
 * What was taken to the bank that day and the day before. Nobody takes the same sum there twice a day, so his own of that
 * day is no reason to trust him. Some users are shown only their own.
 */
export async function slipsAround(
  app: App,
  { shopId = '', totalAmount, day, slipNumber: number }: Slip,
): Promise<Around | ApiResponse> {
  const answer = await app.get(DepositClient).getHistory(shopId)
  if (!answer.data) return notReadFirst(answer)
  const me = app.session.getUserId()
  const there = answer.data
    .filter((one) => one.status !== 'rejected' && (one.day === day || one.day === addDays(day, -1)))
    .map(({ id, amount, createdById, createdByName, slipNumber, createdAt: at, ...one }) => {
      const isOwn = one.day !== day && !isColleagues(createdById, me)
      return { id, amount, number: slipNumber, details: [slipNumber, createdByName], at, isOwn }
    })
  return { mine: { amount: totalAmount, number }, there }
}
