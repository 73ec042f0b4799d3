/*
 * Opens a sheet about one doubtful figure of a row and acts on how it is closed. The doubt is
 * looked up by the server's column name, while the texts and the state go by the card's. Taking
 * the suggestion changes the state directly, editing by hand leads on to editRow, and any other
 * end leaves the row as it is.
 */
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { openDoubtFor, type SalesSummaryItem } from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { shownName } from '#data/sales/smart-sale/shownName.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { VisibleIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { SalesSummaryState } from '../SalesSummaryState.ts'
import { salesSummaryTexts } from '../texts/index.ts'
import { editRow } from './editRow.tsx'

export type Stat = 'opening' | 'sold' | 'closing'

/** The server names the column otherwise than the card does. */
export const cellOf = (stat: Stat) => (stat === 'sold' ? 'sale' : stat)

/** Explains a figure of which the server isn't sure, and takes its suggestion. */
export async function checkCell(app: App, state: SalesSummaryState, row: SalesSummaryItem, stat: Stat): Promise<void> {
  const { texts } = app.get(Bhasha)
  const t = texts.of(salesSummaryTexts)
  const doubt = openDoubtFor(row, cellOf(stat))
  const { suggested } = doubt ?? {}
  // A suggested opening stock is named in the text but can't be taken over: the button is left out
  // for it. A suggestion of 0 is usable, hence the comparisons with undefined.
  const usable = stat === 'opening' ? undefined : suggested
  const label = t[stat]
  // Stands in when the doubt has no text of its own, or one of mere spaces.
  const guess = suggested === undefined ? t.lowConfidence : t.misread(label, suggested)
  const end = await showSheet<'use' | 'edit'>((close) => (
    <div className={shared.stack14}>
      <SheetHead
        title={
          <>
            <VisibleIcon width={20} style={{ display: 'inline' }} />{' '}
            {t.checkCell(label, shownName(texts.of(readSaleTexts), row.brandName))}
          </>
        }
      />
      <p data-testid="check-why">{doubt?.humanText.trim() || guess}</p>
      {usable !== undefined && (
        <CustomButton label={t.takeValue(usable)} testId="check-use" onTap={() => close('use')} />
      )}
      <CustomButton kind="outlined" label={t.editByHand} testId="check-edit" onTap={() => close('edit')} />
      <CustomButton kind="text" label={t.looksRight} testId="check-dismiss" onTap={close} />
    </div>
  ))
  if (end === 'use' && usable !== undefined) state.use(row.key, stat, usable)
  if (end === 'edit') await editRow(state, row)
}
