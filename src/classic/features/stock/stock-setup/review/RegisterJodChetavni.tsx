/*
 * Warns of register lines whose figures don't add up, and draws nothing when there are none. The
 * caller has already picked the lines; here they are only grouped by page and worded. The short
 * form names the rows in one sentence, and the full form sets the expected closing beside the
 * written one.
 */
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { expectedClosing, type RegisterPankti } from './registerSums.ts'

/**
 * Limits the full form alone: of 8 lines it shows 6 and says that 2 more follow. The short form
 * names every row.
 */
const MOST_LINES = 6

interface Props {
  lines: readonly RegisterPankti[]
  /** Where the lines stand in full above. */
  isShort?: boolean
}

/** Which lines of the register contradict themselves. */
export function RegisterJodChetavni({ lines, isShort }: Props) {
  const { configText } = useApp().get(Bhasha)
  const sheet = useTexts(saleSheetTexts)
  const stock = useTexts(stockTexts)
  const { moreRows } = useTexts(stockSetupTexts)
  if (lines.length === 0) return null
  // The number of groups decides whether pages are named. Rows 3 and 7 of a single page read "3,
  // 7"; with a second page, each group is worded with its page number.
  const pages = Map.groupBy(lines, ({ page }) => page)
  const rowsOf = (some: readonly RegisterPankti[]) => some.map(({ row }) => row).join(', ')
  const heading = sheet.rowsToCheck(lines.length)
  if (isShort) {
    const summary =
      pages.size < 2
        ? configText('stock.row', { n: rowsOf(lines) })
        : [...pages].map(([page, some]) => sheet.linesOfPage(String(page), rowsOf(some))).join(' · ')
    return (
      <Strip tone="warn" testId="register-jod-patti">
        {heading} — {summary}
      </Strip>
    )
  }
  return (
    <Strip tone="warn" testId="register-jod-chetavni">
      <b>{heading}</b>
      {lines.slice(0, MOST_LINES).map((line) => {
        const { page, row, opening, receipt, sale, closing } = line
        const name = pages.size > 1 && page > 0 ? stock.pageAndRow(page, row) : configText('stock.row', { n: row })
        return (
          <small key={`${page} ${row}`}>
            {sheet.stockLine(name, opening, receipt, sale, expectedClosing(line), closing)}
          </small>
        )
      })}
      {lines.length > MOST_LINES && <small>{moreRows(lines.length - MOST_LINES)}</small>}
      <small>{stock.checkAgainstRegister}</small>
    </Strip>
  )
}
