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
  const untouched = isUntouched.get(sheet)
  if (untouched?.()) bringIntoView(rows.closest('[data-piece]'), 'start', untouched)
}

/**
 * For what is open in a card. One closes or approves a long sheet at its end, far below its beginning: what is left of the
 * card would be above the screen.
 */
export function staysInSight(rows: Element | null) {
  return () => {
    // They are still drawn.
    const { top, bottom } = rows!.getBoundingClientRect()
    const card = rows!.closest('[data-piece]')
    if (top < innerHeight && bottom > 0) queueMicrotask(() => bringIntoView(card, 'nearest'))
  }
}

function bringIntoView(card: Element | null, block: 'start' | 'nearest', isWanted = () => true) {
  if (!card) return
  card.scrollIntoView({ block })
  // When older messages have just come, the list moves on by whatever grows, as soon as it has measured it.
  const measured = new ResizeObserver(() => {
    measured.disconnect()
    if (isWanted()) card.scrollIntoView({ block })
  })
  measured.observe(card)
}
