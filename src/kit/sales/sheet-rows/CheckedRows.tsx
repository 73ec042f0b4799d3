import { observer } from 'mobx-react-lite'
import { type ReactNode, useCallback } from 'react'
import type { JsonObject } from '#core/json/JsonFields.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { panktiId, panktiKhuli, panktiWajah, peeliBaaki } from '#data/sales/sale-sheets/sheetRows.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ApproveButton } from './ApproveButton.tsx'
import { Refused } from './Refused.tsx'
import { RowsInSteps } from './RowsInSteps.tsx'
import styles from './rows.module.css'
import { SheetRow, type SheetRowProps } from './SheetRow.tsx'

interface Props extends Pick<SheetRowProps, 'sheet' | 'look' | 'onCount'> {
  words: SheetRowProps['words'] & { readonly yellowRowsFirst: (rows: number) => string }
  /** On the button that approves. */
  label: string
  /** Why the approval was refused, and what the user can do about it. */
  refused: string
  help?: ReactNode
  /** Missing while the sheet can't be approved; it waits for the yellow rows in any case. */
  onApprove: (() => unknown) | undefined
  /** Called with each step that makes it higher, before that is seen. */
  onGrow?: ((rows: HTMLElement) => void) | undefined
  /** Beside the approval. */
  children?: ReactNode
}

/** The rows of a sale sheet, with what must be said before it can be approved. It keeps nothing itself. */
export const CheckedRows = observer(function CheckedRows(props: Props) {
  const { sheet, look, words, label, refused, help, onApprove, onGrow, children, onCount } = props
  const { panktiyan, satrMeDekhi, jhagda } = sheet
  const { language } = useApp().get(Bhasha)
  const reasons = useTexts(saleSheetTexts)
  const whyOpen = useCallback((row: JsonObject) => panktiWajah(language, reasons, row), [language, reasons])
  const left = peeliBaaki(panktiyan, satrMeDekhi)
  return (
    <div className={styles.panel} data-look={look}>
      {jhagda && <Refused jhagda={jhagda} text={refused} help={help} />}
      <RowsInSteps
        of={sheet}
        open={rowsToAnswer(sheet)}
        onGrow={onGrow}
        rows={panktiyan.map((row, at) => (
          <SheetRow
            key={panktiId(row) || at}
            sheet={sheet}
            row={row}
            look={look}
            words={words}
            whyOpen={whyOpen}
            onCount={onCount}
          />
        ))}
      >
        <div className={styles.approve}>
          <ApproveButton sheet={sheet} look={look} label={label} onApprove={left === 0 ? onApprove : undefined} />
          {children}
          {left > 0 && (
            <p className={styles.left} data-testid="parcha-manzoor-wajah">
              {words.yellowRowsFirst(left)}
            </p>
          )}
        </div>
      </RowsInSteps>
    </div>
  )
})

/** Those that can be answered now: a refusal names rows that were never yellow, too. */
const rowsToAnswer = ({ panktiyan, satrMeDekhi, disputed }: CheckedSheet): readonly string[] =>
  panktiyan.filter((row) => panktiKhuli(row, satrMeDekhi) || disputed.has(panktiId(row))).map(panktiId)
