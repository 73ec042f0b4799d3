import type { App } from '#core/App.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { chosenWindow, FIRST_DAY, type V2BikriRange, windowOf } from '#data/sales/periods/V2BikriRange.ts'
import { pickDate, pickRange } from '#kit/dates/pickDate.ts'
import { dateControlTexts } from '#kit/dates/texts/index.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

export interface ChosenNow {
  readonly range: V2BikriRange
}

/** A period, or what is to be asked next: a month, a day, the first and last day. */
export type PeriodAnswer = V2BikriRange | 'mahinaChuno' | 'din' | 'range'

const periodSheet = defineScreen<ChosenNow, PeriodAnswer>(() => import(`./V2BikriSheet.tsx`), { as: 'sheet' })
const monthSheet = defineScreen<ChosenNow, V2BikriRange>(() => import(`./V2MahinaGrid.tsx`), { as: 'sheet' })

/** From a tap on the period to another one. undefined: it stays. */
export async function choosePeriod(app: App, range: V2BikriRange): Promise<V2BikriRange | undefined> {
  const isSame = app.session.sameAsNow()
  const answer = await open(periodSheet, { range })
  if (!answer || !isSame()) return undefined
  if (typeof answer === 'object') return answer
  const chosen = await (answer === 'mahinaChuno' ? open(monthSheet, { range }) : pickDays(app, range, answer))
  return isSame() ? chosen : undefined
}

async function pickDays(app: App, range: V2BikriRange, what: 'din' | 'range'): Promise<V2BikriRange | undefined> {
  const now = app.get(ServerClock).now()
  const bounds = { min: FIRST_DAY, max: businessToday(now) }
  const days = windowOf(range, now)
  const fits = days && days.from >= bounds.min && days.to <= bounds.max
  const day = what === 'din' && (await pickDate({ ...bounds, initial: fits ? days.to : bounds.max }))
  const chosen = day
    ? { from: day, to: day }
    : what === 'range' && (await pickRange({ ...bounds, initial: fits ? days : undefined }))
  if (!chosen) return undefined
  // The calendar may have stood open over midnight, on a phone whose date was put back.
  const window = chosenWindow(chosen, app.get(ServerClock).now())
  if (typeof window === 'object') return window
  const t = app.get(Bhasha).of(dateControlTexts)
  snack(window === 'ulta' ? t.endBeforeStart : t.noFutureDates, { tone: 'error' })
  return undefined
}
