/*
 * Offers a date picker that runs from the start of 2020 to the state's today, and passes the
 * choice on to the state.
 */
import type { App } from '#core/App.ts'
import { pickDate } from '#kit/dates/pickDate.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { CashCountState } from './CashCountState.ts'

/** Lets him say of which day the counted cash is. */
export async function pickCountDay(app: App, state: CashCountState): Promise<void> {
  const businessDate = await pickDate({
    title: app.get(Bhasha).configText('count.date'),
    min: '2020-01-01',
    max: state.today,
    initial: state.draft.businessDate,
  })
  // Without a chosen date the draft keeps its day.
  if (businessDate) await state.change({ businessDate })
}
