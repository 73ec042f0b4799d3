/*
 * Finds the place of one sale sheet in the timeline and opens its rows, or shows the reason in a
 * snack and returns undefined. DayWork does the search and holds the record.
 */
import type { App } from '#core/App.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { OpenGroup, SheetPlace } from '#features/chat/chat/screens.ts'
import { openSheetRows } from '#features/sales/sheet-check/screens.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { DayWork, NoSheet } from './DayWork.ts'
import { groupSheetTexts } from './texts/index.ts'

/** Where a sheet stands between the messages, with its rows open if it waits for approval; or the user reads why it can't be shown. */
export async function findSheet(
  app: App,
  group: OpenGroup,
  work: DayWork,
  sheet: string | DailySalesRecord,
): Promise<SheetPlace | undefined> {
  // Taken before the wait: if the session has changed when the answer comes, nothing is opened and
  // no error is shown.
  const isSame = app.session.sameAsNow()
  const id = typeof sheet === 'string' ? sheet : sheet.id
  // A caller that has the whole record hands it to the work before asking; a bare id leaves the
  // finding to ask.
  if (typeof sheet !== 'string') work.keep(sheet)
  const found = await work.ask(id)
  if (!isSame()) return undefined
  if (typeof found === 'string') tell(app, found)
  else if (found) {
    const record = work.recordWithId(id)
    // Not awaited, so the place is returned without waiting for the rows.
    if (record) void openSheetRows(app, group, record)
    return found
  }
}

function tell(app: App, why: NoSheet) {
  const t = app.get(Bhasha).of(groupSheetTexts)
  const words: Readonly<Record<NoSheet, string>> = {
    notFound: t.sheetNotFound,
    noNetwork: t.sheetNeedsNetwork,
    notLoaded: t.sheetsDidNotLoad,
  }
  snack(words[why], { tone: 'error' })
}
