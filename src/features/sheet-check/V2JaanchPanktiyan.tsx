/*
 * Draws a sale sheet's rows in the v2 look and in the user's language, with the approval below
 * them. The sheet gives the rows, the count of those still open and the last refusal; readRow
 * turns each raw row into what is shown. Whoever lacks karSakta sees the rows and the reasons, but
 * neither answers nor the approval.
 */
import { observer } from 'mobx-react-lite'
import type { JsonObject } from '#core/json/JsonFields.ts'
import type { JhagdaNatija } from '#data/sale-sheets/JhagdaNatija.ts'
import { panktiId, panktiWajahIn, peeliBaaki } from '#data/sale-sheets/sheetRows.ts'
import { saleSheetTexts } from '#data/sale-sheets/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ApproveButton } from './ApproveButton.tsx'
import { Refused } from './Refused.tsx'
import { RowAnswers } from './RowAnswers.tsx'
import { RowsInSteps } from './RowsInSteps.tsx'
import { type PanktiyanProps, readRow } from './readRow.ts'
import styles from './rows.module.css'
import { sheetCheckTexts } from './texts/index.ts'

/** The rows of a sale sheet, with what must be said before it can be approved. */
export const V2JaanchPanktiyan = observer(function V2JaanchPanktiyan(props: PanktiyanProps) {
  const { sheet, manzoorKaro, karSakta } = props
  const { panktiyan, satrMeDekhi, jhagda } = sheet
  // The language is needed beside the texts: refusalText decides by it whether the message that
  // came with a refusal may be shown.
  const { language } = useApp().get(Bhasha)
  const t = useTexts(sheetCheckTexts)
  const { yellowRowsFirst } = useTexts(saleSheetTexts)
  // While this is above 0 the approve button has no handler, and the hint below it says how many
  // rows come first. At 0 the button gets manzoorKaro and the hint goes.
  const left = peeliBaaki(panktiyan, satrMeDekhi)
  return (
    <div className={styles.panel} data-look="v2">
      {jhagda && <Refused jhagda={jhagda} text={refusalText(jhagda, language, t)} />}
      <RowsInSteps
        of={sheet}
        rows={panktiyan.map((row, at) => <Pankti key={panktiId(row) || at} {...props} row={row} />)}
      >
        {karSakta && (
          <div className={styles.approve}>
            <ApproveButton sheet={sheet} look="v2" label={t.approve} onApprove={left === 0 ? manzoorKaro : undefined} />
            {left > 0 && (
              <p className={styles.left} data-testid="parcha-manzoor-wajah">
                {yellowRowsFirst(left)}
              </p>
            )}
          </div>
        )}
      </RowsInSteps>
    </div>
  )
})

/**
 * Reads the language and the texts itself, as the reason for an open row is worded from both.
 */
const Pankti = observer(function Pankti({ row, sheet, karSakta, gintiBhejo }: PanktiyanProps & { row: JsonObject }) {
  const t = useTexts(saleSheetTexts)
  const { language } = useApp().get(Bhasha)
  // Read while drawing, inside the observer, so that changes to observable state behind it draw
  // the row again.
  const known = readRow(sheet, row)
  const { id, naam, ginti, isOpen, isDisputed, stock } = known
  return (
    <section
      className={styles.row}
      data-open={isOpen || undefined}
      data-disputed={isDisputed || undefined}
      data-testid={`parcha-pankti-${id}`}
    >
      <p className={styles.head}>
        {naam}
        <strong data-testid={`parcha-ginti-${id}`}>{ginti}</strong>
      </p>
      {isOpen && (
        <p className={styles.why} data-testid={`parcha-wajah-${id}`}>
          {panktiWajahIn(language, t, row)}
        </p>
      )}
      {stock && (
        <p className={styles.stock} data-testid={`parcha-stock-${id}`}>
          {t.stockAndSold(stock.stock, stock.sale)}
        </p>
      )}
      {isOpen && karSakta && <RowAnswers sheet={sheet} row={known} words={t} look="v2" onCount={gintiBhejo} />}
    </section>
  )
})

/**
 * A known code wins over the message in any language. Otherwise the message shows only for 'hi';
 * with 'en', or with an empty message, the general text does. So 'sale_exceeds_stock' gives
 * t.saleExceedsStock even in Hindi.
 */
export function refusalText({ code, message }: JhagdaNatija, language: string, t: TextsOf<typeof sheetCheckTexts>) {
  if (code === 'rows_not_reviewed') return t.rowsNotReviewed
  if (code === 'sale_exceeds_stock') return t.saleExceedsStock
  return (language === 'hi' && message) || t.couldNotApprove
}
