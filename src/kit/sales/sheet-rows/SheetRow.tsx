import { observer } from 'mobx-react-lite'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { RowAnswers, type RowAnswersProps } from './RowAnswers.tsx'
import { readRow } from './readRow.ts'
import styles from './rows.module.css'

export interface SheetRowProps extends Pick<RowAnswersProps, 'sheet' | 'look'> {
  row: JsonObject
  words: RowAnswersProps['words'] & { readonly stockAndSold: (stock: string, sold: string) => string }
  /** Why somebody has to look at a yellow row. */
  whyOpen: (row: JsonObject) => string
  /** Missing for whoever may not answer. */
  onCount: RowAnswersProps['onCount'] | undefined
}

/** One row of a sale sheet; a yellow one can be answered, and one for which the approval was refused. */
export const SheetRow = observer(function SheetRow({ sheet, row, words, whyOpen, look, onCount }: SheetRowProps) {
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
          {whyOpen(row)}
        </p>
      )}
      {stock && (
        <p className={styles.stock} data-testid={`parcha-stock-${id}`}>
          {words.stockAndSold(stock.stock, stock.sale)}
        </p>
      )}
      {(isOpen || isDisputed) && onCount && (
        <RowAnswers sheet={sheet} row={known} words={words} look={look} onCount={onCount} />
      )}
    </section>
  )
})
