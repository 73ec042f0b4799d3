import type { App } from '#core/App.ts'
import { nextTask } from '#core/async/nextTask.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { SheetCheck } from '#data/sales/sale-sheets/SheetCheck.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'

/** Whether the user has moved nothing since he opened the sheet. */
const isUntouched = new WeakMap<CheckedSheet, () => boolean>()

/** Opens the rows of a sheet in its card. */
export async function openRows(app: App, group: OpenGroup, id: string): Promise<void> {
  // A tap and its own picture hold the page long enough: the card changes with the next one.
  await nextTask()
  const check = app.get(SheetCheck)
  if (!group.isCurrent || check.sheet?.id === id) return
  const untouched = group.stay()
  const sheet = check.open(id, () => group.isCurrent)
  if (sheet) isUntouched.set(sheet, untouched)
}

/**
 * While its rows are drawn, a few at a time. The button that opens them stands at the end of the card, and a card at the end
 * of the chat has no room to begin at the top before it is high enough.
 */
export function showFromStart(group: OpenGroup, sheet: CheckedSheet, rows: Element) {
  // Else the chat would follow its end, far below the first row.
  group.stay()
  if (isUntouched.get(sheet)?.()) rows.closest('[data-piece]')?.scrollIntoView({ block: 'start' })
}
