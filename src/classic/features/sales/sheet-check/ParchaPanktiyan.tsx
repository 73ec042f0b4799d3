import { observer } from 'mobx-react-lite'
import { stockAndSoldInHindi } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import { panktiId, panktiWajah, peeliBaaki } from '#data/sales/sale-sheets/sheetRows.ts'
import { ApproveButton } from '#features/sales/sheet-check/ApproveButton.tsx'
import { Refused } from '#features/sales/sheet-check/Refused.tsx'
import { RowsInSteps } from '#features/sales/sheet-check/RowsInSteps.tsx'
import { type PanktiyanProps, rowsToAnswer } from '#features/sales/sheet-check/readRow.ts'
import styles from '#features/sales/sheet-check/rows.module.css'
import { SheetRow } from '#features/sales/sheet-check/SheetRow.tsx'
import { Button } from '#kit/controls/Button.tsx'

const WORDS = {
  count: 'गिनती',
  correctAsItIs: 'जैसी है सही',
  valueIsCorrect: (value: number) => `${value} ही सही`,
  makeItValue: (value: string) => `${value} लगाएँ`,
  stockAndSold: stockAndSoldInHindi,
}

export interface ParchaPanktiyanProps extends PanktiyanProps {
  /** Sends the sheet back to the shop. */
  wapasBhejo?: (() => unknown) | undefined
}

/** The older screens' rows of a sale sheet, in Hindi for everybody. */
export default observer(function ParchaPanktiyan(props: ParchaPanktiyanProps) {
  const { sheet, gintiBhejo, manzoorKaro, karSakta, wapasBhejo } = props
  const { panktiyan, satrMeDekhi, jhagda } = sheet
  const left = peeliBaaki(panktiyan, satrMeDekhi)
  return (
    <div className={styles.panel} data-look="older" lang="hi">
      {jhagda?.message && <Refused jhagda={jhagda} text={jhagda.message} />}
      <RowsInSteps
        of={sheet}
        open={rowsToAnswer(sheet)}
        rows={panktiyan.map((row, at) => (
          <SheetRow
            key={panktiId(row) || at}
            sheet={sheet}
            row={row}
            look="older"
            words={WORDS}
            whyOpen={panktiWajah}
            onCount={gintiBhejo}
          />
        ))}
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
