import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { CashCountDraft } from '#data/money/cash/count/CashCountDraft.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { countTexts } from './texts/index.ts'

/**
 * Asks whether the user goes on with an unsent count of another day than `day`. Otherwise he would type tonight's notes
 * over it, and they would be recorded for the old day.
 */
export async function askWhetherToGoOn(app: App, kept: CashCountDraft, day: IsoDay): Promise<boolean> {
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(countTexts)
  const label = (one: IsoDay) => formatDayLabel(bhasha.of(dateTexts), one, day)
  const goesOn = await confirm({
    as: 'sheet',
    title: t.notSentYet(label(kept.businessDate)),
    text: formatRupees(kept.totalRupees, { paise: 'cut' }),
    yes: t.goOnWithIt,
    no: t.countDay(label(day)),
    mustAnswer: true,
    yesTestId: 'cash-count-go-on',
    noTestId: 'cash-count-anew',
  })
  return goesOn !== false
}
