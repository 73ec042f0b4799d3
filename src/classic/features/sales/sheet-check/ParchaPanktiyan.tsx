import { observer } from 'mobx-react-lite'
import { useCallback } from 'react'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { panktiId, panktiWajah, peeliBaaki } from '#data/sales/sale-sheets/sheetRows.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { ApproveButton } from '#features/sales/sheet-check/ApproveButton.tsx'
import { Refused } from '#features/sales/sheet-check/Refused.tsx'
import { RowsInSteps } from '#features/sales/sheet-check/RowsInSteps.tsx'
import { type PanktiyanProps, rowsToAnswer } from '#features/sales/sheet-check/readRow.ts'
import styles from '#features/sales/sheet-check/rows.module.css'
import { SheetRow } from '#features/sales/sheet-check/SheetRow.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { refusedText } from './refusedText.ts'
import { olderSheetCheckTexts } from './texts/index.ts'

interface ParchaPanktiyanProps extends PanktiyanProps {
  /** Sends the sheet back to the shop. */
  wapasBhejo?: (() => unknown) | undefined
}

/** The older screens' rows of a sale sheet. */
export default observer(function ParchaPanktiyan(props: ParchaPanktiyanProps) {
  const { sheet, gintiBhejo, manzoorKaro, karSakta, wapasBhejo } = props
  const { panktiyan, satrMeDekhi, jhagda } = sheet
  const app = useApp()
  const { language } = app.get(Bhasha)
  const t = useTexts(olderSheetCheckTexts)
  const words = useTexts(saleSheetTexts)
  const whyOpen = useCallback((row: JsonObject) => panktiWajah(language, words, row), [language, words])
  const left = peeliBaaki(panktiyan, satrMeDekhi)
  return (
    <div className={styles.panel} data-look="older">
      {jhagda && <Refused jhagda={jhagda} text={refusedText(app, jhagda)} />}
      <RowsInSteps
        of={sheet}
        open={rowsToAnswer(sheet)}
        rows={panktiyan.map((row, at) => (
          <SheetRow
            key={panktiId(row) || at}
            sheet={sheet}
            row={row}
            look="older"
            words={t}
            whyOpen={whyOpen}
            onCount={gintiBhejo}
          />
        ))}
      >
        <div className={styles.approve}>
          <ApproveButton
            sheet={sheet}
            look="older"
            label={t.approve}
            onApprove={karSakta && left === 0 ? manzoorKaro : undefined}
          />
          {wapasBhejo && (
            <CustomButton
              kind="outlined"
              danger
              label={t.sendBack}
              testId="parcha-wapas"
              onTap={karSakta ? wapasBhejo : undefined}
            />
          )}
          {left > 0 && (
            <p className={styles.left} data-testid="parcha-manzoor-wajah">
              {t.yellowRowsFirst(left)}
            </p>
          )}
        </div>
      </RowsInSteps>
    </div>
  )
})
