/*
 * Compares what a colleague's night says was spent with what he has written of it, and asks
 * whoever closes the day whether to go on despite the rest. `findLeft` reads both sums and gives
 * the difference in rupees. The answer is true when nothing is left or the closer goes on, and
 * false when he waits or the amount can't be known.
 */
import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { isRefusalOfEntry } from '#core/server/isRefusal.ts'
import { CorrectionReplyFailure } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import { NightExpenses } from '#data/desk/corrections/cashExpense/NightExpenses.ts'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import { CorrectionNightClient } from '#data/desk/day-close/night/CorrectionNightClient.ts'
import { mayCome } from '#data/desk/day-close/night/NightFailure.ts'
import type { NightScope } from '#data/desk/day-close/night/NightScope.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { StepText } from '../StepText.tsx'
import { saleCloseTexts } from './texts/index.ts'
import { sayNotRead } from './writeExpensesFirst.tsx'

interface OthersNight extends NightScope {
  readonly stillCurrent: () => boolean
}

/**
 * A colleague has written this night down, and nobody else can take its expenses out of his cash. Who closes his day hears
 * of those that he hasn't written yet: after that, nobody is asked about them any more. Answers whether he goes on.
 */
export async function tellOthersExpenses(app: App, night: OthersNight): Promise<boolean> {
  const left = await findLeft(app, night).catch((error) => {
    const isRefused = error instanceof CorrectionReplyFailure && isRefusalOfEntry(error.status)
    // A refusal, or an error that `mayCome` denies, counts as nothing left and doesn't hold up the
    // closing. Other errors become undefined, which does.
    if (isRefused || !mayCome(error)) return 0
    AppLogger.error('A colleague’s night can’t be compared with the books', error)
    return undefined
  })
  if (left === undefined && night.stillCurrent()) sayNotRead(app)
  // 0 goes on without a question and undefined stops without one; only a real amount gets as far
  // as the dialog.
  if (!left) return left === 0
  const t = app.get(Bhasha).of(saleCloseTexts)
  const waits = await confirm({
    title: t.othersExpenses,
    text: <StepText figures={[formatPaiseRupees(left)]} exact={t.whoWritesThem} />,
    yes: app.get(Bhasha).of(commonTexts).later,
    no: app.get(Bhasha).of(daySourceTexts).goOn,
    yesTestId: 'close-others-expenses-later',
    noTestId: 'close-others-expenses-go-on',
  })
  // "Yes" in this dialog means later, so only an explicit false goes on. Leaving it without an
  // answer counts as waiting.
  return waits === false
}

/** In rupees. */
async function findLeft(app: App, night: OthersNight): Promise<number> {
  const { stillCurrent, ...scope } = night
  const client = await CorrectionNightClient.open(app, { scope, stillCurrent, isEnabled: stillCurrent })
  const told = await client.lookAtOthers()
  if (!told?.expenses) return 0
  const written = await new NightExpenses(app, { ...night, recordId: told.recordId }).writtenBy(told.actorId)
  // 500 told and 350 written leave 150. If 600 are written, the result is 0 and not -100, which
  // would pass for an amount left.
  return Math.max(0, sumRupees([told.expenses, -written]))
}
