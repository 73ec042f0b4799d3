/*
 * Draws a sale sheet's rows in the older look, with the buttons to approve it or send it back
 * below them. The sheet holds the state: its rows and what has been looked at give the number
 * still open, and its last refusal gives the banner and the stock lines. Answers go out through
 * the callbacks in the props.
 */
import { observer } from 'mobx-react-lite'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { jhagdaStockLine } from '#data/sale-sheets/JhagdaNatija.ts'
import { panktiId, panktiWajah, peeliBaaki } from '#data/sale-sheets/sheetRows.ts'
import { Button } from '#kit/controls/Button.tsx'
import { ApproveButton } from './ApproveButton.tsx'
import { Refused } from './Refused.tsx'
import { RowAnswers } from './RowAnswers.tsx'
import { RowsInSteps } from './RowsInSteps.tsx'
import { type PanktiyanProps, readRow } from './readRow.ts'
import styles from './rows.module.css'

/**
 * RowAnswers takes its words from outside; these fixed ones stand where V2JaanchPanktiyan passes
 * translated texts, so the keys have to match those.
 */
const WORDS = {
  count: 'गिनती',
  correctAsItIs: 'जैसी है सही',
  valueIsCorrect: (value: number) => `${value} ही सही`,
  makeItValue: (value: string) => `${value} लगाएँ`,
}

interface Props extends PanktiyanProps {
  /** Sends the sheet back to the shop. */
  wapasBhejo?: (() => unknown) | undefined
}

/** The older screens' rows of a sale sheet, in Hindi for everybody. */
export const ParchaPanktiyan = observer(function ParchaPanktiyan({ wapasBhejo, ...props }: Props) {
  // wapasBhejo is already taken out, so the props that are spread into each row don't contain it.
  const { sheet, manzoorKaro, karSakta } = props
  const { panktiyan, satrMeDekhi, jhagda } = sheet
  // Approval needs both karSakta and 0 here. With 2 left the button gets no handler and the plural
  // hint shows; with 1 the singular one does.
  const left = peeliBaaki(panktiyan, satrMeDekhi)
  return (
    <div className={styles.panel} data-look="older" lang="hi">
      {jhagda?.message && <Refused jhagda={jhagda} text={jhagda.message} />}
      <RowsInSteps
        of={sheet}
        rows={panktiyan.map((row, at) => <Pankti key={panktiId(row) || at} {...props} row={row} />)}
      >
        <div className={styles.approve}>
          <ApproveButton
            sheet={sheet}
            look="older"
            label="मंज़ूर करें"
            onApprove={karSakta && left === 0 ? manzoorKaro : undefined}
          />
          {wapasBhejo && (
            <Button
              look="older"
              kind="outlined"
              danger
              label="वापस भेजें"
              testId="parcha-wapas"
              onTap={karSakta ? wapasBhejo : undefined}
            />
          )}
          {left > 0 && (
            <p className={styles.left} data-testid="parcha-manzoor-wajah">
              {left === 1 ? 'पहले 1 पीली पंक्ति देखें' : `पहले ${left} पीली पंक्तियाँ देखें`}
            </p>
          )}
        </div>
      </RowsInSteps>
    </div>
  )
})

/**
 * An observer of its own, so a row can be drawn again without the whole list.
 */
const Pankti = observer(function Pankti({ row, sheet, gintiBhejo }: PanktiyanProps & { row: JsonObject }) {
  const known = readRow(sheet, row)
  const { id, naam, ginti, isOpen, isDisputed } = known
  // Without a refusal there is no stock line; with one, the row's id picks the line out of it.
  const stock = sheet.jhagda && jhagdaStockLine(sheet.jhagda, id)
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
          {panktiWajah(row)}
        </p>
      )}
      {stock && (
        <p className={styles.stock} data-testid={`parcha-stock-${id}`}>
          {stock}
        </p>
      )}
      {isOpen && <RowAnswers sheet={sheet} row={known} words={WORDS} look="older" onCount={gintiBhejo} />}
    </section>
  )
})
