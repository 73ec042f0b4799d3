import type { App } from '#core/App.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { DayClosingService, isDayClosed } from './DayClosingService.ts'

export interface DayToClose {
  readonly shopId: string
  readonly day: IsoDay
  /** In rupees. */
  readonly cash: number
  readonly upi: number
}

/** A day that has been counted meanwhile is closed by that: another closing would wipe out its notes and expenses. */
export function closeDay(app: App, saving: SureSave, { shopId, day, cash, upi }: DayToClose) {
  const closings = app.get(DayClosingService)
  const read = () => closings.load(day, shopId)
  const send = async () => {
    const present = await read()
    // Nothing has been sent yet, whatever this failure looks like.
    if (!present.data) return new ApiResponse({ ...present, success: false, mayHaveArrived: false })
    if (isDayClosed(present.data)) return present
    const nothing = { cashDenominations: {}, upiBreakdown: {}, expenses: {} }
    return closings.save({ shopId, date: day, ...nothing, cashTotal: cash, upiTotal: upi })
  }
  return saving.save(send, async () => {
    const { data } = await read()
    return data && { isDone: isDayClosed(data) }
  })
}
