/*
 * Shows the review as register rows and turns what is done on them back into changes of the
 * review. `OcrReviewRows` gets plain rows made by `registerRowOf`, so both handlers look up the
 * real product again by its key. Saving and retrying belong to the caller and come in through
 * `end`.
 */
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { OcrReviewRows } from '#classic/kit/register/OcrReviewRows.tsx'
import type { OcrReviewRow } from '#classic/kit/register/reviewRows.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { BvLink } from '#kit/controls/BvLink.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { askQuantity } from './askQuantity.tsx'
import { RegisterJodChetavni } from './RegisterJodChetavni.tsx'
import type { ReviewState } from './ReviewState.ts'
import type { ReviewEnd } from './ReviewStep.tsx'
import { registerRowOf } from './registerRowOf.ts'
import styles from './review.module.css'

/** The rows as they stand in the register. */
export const RegisterView = observer(function RegisterView({ review, end }: { review: ReviewState; end: ReviewEnd }) {
  const stock = useTexts(stockTexts)
  const t = useTexts(stockSetupTexts)
  const { itemCount, dotPair } = useTexts(workTexts)
  const { registerRows, sentCount, column, wrongSums, isLocked } = review
  const rows = registerRows.map(registerRowOf)
  const chosen = registerRows.filter(({ isChosen }) => isChosen).map(({ key }) => key)
  // A new set would draw every card anew.
  const chosenKeys = chosen.join('\n')
  // `chosen` is a new array on each render, but the joined text compares by value: the set is
  // replaced only when the keys or their order change.
  const nayaChosen = useMemo(() => new Set(chosenKeys.split('\n')), [chosenKeys])
  // The handlers read the review when they are called, not when it is drawn, so they can stay the
  // same for as long as the review does.
  const { onRowTap, onNayaChanged } = useMemo(
    () => ({
      // The lock is looked at twice, since saving may begin while the question is open. Only
      // `undefined` leaves the row as it was.
      onRowTap: async (shown: OcrReviewRow) => {
        const row = review.isLocked ? undefined : review.rows.find(({ key }) => key === shown.id)
        const quantity = row && (await askQuantity(row))
        if (quantity !== undefined && !review.isLocked) row?.type(quantity)
      },
      onNayaChanged: ({ id }: OcrReviewRow, isOn: boolean) => {
        if (!review.isLocked) review.rows.find(({ key }) => key === id)?.say({ isIn: isOn })
      },
    }),
    [review],
  )
  const named = column === 'opening' ? stock.openingStock : column === 'total' ? stock.totalStock : stock.closingStock
  // `sentCount` includes entries added by hand, so this can fall below 0: 5 read items and 6 sent
  // give -1, and the line then names only what is saved.
  const left = review.of.result.items.length - sentCount
  const save = end.isForTeam ? stock.sendItems(sentCount) : dotPair(stock.setOpeningStock, itemCount(sentCount))
  return (
    <OcrReviewRows
      rows={rows}
      nayaChosen={nayaChosen}
      header={
        <div className={styles.header}>
          <BvLink
            text={stock.detailedReview}
            testId="ai-stock-detailed"
            onTap={() => !isLocked && review.showRegister(false)}
          />
          <RegisterJodChetavni lines={wrongSums} />
        </div>
      }
      columnLine={dotPair(named, itemCount(sentCount))}
      countLine={left > 0 ? dotPair(t.rowsToSave(sentCount), t.rowsLeftOut(left)) : t.rowsToSave(sentCount)}
      submitLabel={save}
      doubt={end.doubt}
      busy={end.busy}
      warning={<RegisterJodChetavni isShort lines={wrongSums} />}
      onRowTap={onRowTap}
      onNayaChanged={onNayaChanged}
      onSubmit={end.onSave}
      onRetry={end.onRetry}
    />
  )
})
