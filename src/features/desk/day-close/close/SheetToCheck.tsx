/*
 * Names the sale sheet that keeps the day from going on, says how many of its rows are to be
 * checked, and leads to it. `state.toCheck` gives the id, which is looked up among the records of
 * all given days. The name, the note and the button each have their own condition, so one can show
 * without the others.
 */
import { observer } from 'mobx-react-lite'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { creatorOf } from '#data/sales/sales/sheetRules.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { AmberNote } from '#kit/sales/V2BotCard.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { CloseInput } from '../doors.ts'
import type { CloseState } from './CloseState.ts'
import { soldOnSheets } from './stepWords.ts'
import { saleCloseTexts } from './texts/index.ts'

interface Props extends Pick<CloseInput, 'days' | 'openSheet'> {
  state: CloseState
  close: () => void
}

/** What holds the sale up, and the way there: the sheet stands in the chat, below this page. */
export const SheetToCheck = observer(function SheetToCheck({ state, days, openSheet, close }: Props) {
  const { heldBySheet } = useTexts(saleCloseTexts)
  const { rowsToCheck } = useTexts(saleSheetTexts)
  const { checkAndApprove } = useTexts(salesTexts)
  const { toCheck } = state
  if (!toCheck) return null
  const sheet = days()
    .flatMap(({ records }) => records)
    .find(({ id }) => id === toCheck.id)
  // Either part may be missing, and the dot stands only between two. An unknown sheet gives
  // undefined and one without parts an empty string; both hide the line.
  const name = sheet && [soldOnSheets([sheet]), creatorOf(sheet)].filter(Boolean).join(' · ')
  const openRows = () => {
    // This page goes first, so that it no longer covers the sheet when that is opened.
    close()
    openSheet?.(toCheck.id)
  }
  return (
    <>
      {name && <strong data-testid="close-sheet-to-check">{heldBySheet(name)}</strong>}
      {toCheck.rows > 0 && <AmberNote>{rowsToCheck(toCheck.rows)}</AmberNote>}
      {openSheet && <V2Button label={checkAndApprove} testId="close-check-rows" onTap={openRows} />}
    </>
  )
})
