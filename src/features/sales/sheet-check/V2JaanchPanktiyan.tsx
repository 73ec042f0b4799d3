import { observer } from 'mobx-react-lite'
import { useCallback } from 'react'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { panktiId, panktiWajah, peeliBaaki } from '#data/sales/sale-sheets/sheetRows.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { openTool, toolTexts } from '#features/tools/screens.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ApproveButton } from './ApproveButton.tsx'
import { Refused } from './Refused.tsx'
import { RowsInSteps } from './RowsInSteps.tsx'
import { type PanktiyanProps, rowsToAnswer } from './readRow.ts'
import { refusalText } from './refusalText.ts'
import styles from './rows.module.css'
import { SheetRow } from './SheetRow.tsx'
import { sheetCheckTexts } from './texts/index.ts'

interface Props extends PanktiyanProps {
  onGrow?: (rows: HTMLElement) => void
}

/** What else can be done about bottles that the shelf hasn't got, in the sheet's own shop. */
function GoodsReceived({ sheet }: Pick<Props, 'sheet'>) {
  const app = useApp()
  const { correctOrFill } = useTexts(sheetCheckTexts)
  const { received } = useTexts(toolTexts)
  const enter = async () => {
    const shopId = sheet.record?.shopId
    if (shopId && (await app.get(ShopSelectionProvider).selectShopById(shopId))) await openTool(app, 'received')
  }
  return (
    <>
      {correctOrFill(received)}
      <Button look="v2" kind="text" fontSize={15} label={received} testId="parcha-maal-aaya" onTap={enter} />
    </>
  )
}

/** The rows of a sale sheet, with what must be said before it can be approved. */
export const V2JaanchPanktiyan = observer(function V2JaanchPanktiyan(props: Props) {
  const { sheet, gintiBhejo, manzoorKaro, karSakta, onGrow } = props
  const { panktiyan, satrMeDekhi, jhagda } = sheet
  const { language } = useApp().get(Bhasha)
  const t = useTexts(sheetCheckTexts)
  const words = useTexts(saleSheetTexts)
  const whyOpen = useCallback((row: JsonObject) => panktiWajah(language, words, row), [language, words])
  const left = peeliBaaki(panktiyan, satrMeDekhi)
  return (
    <div className={styles.panel} data-look="v2">
      {jhagda && (
        <Refused
          jhagda={jhagda}
          text={refusalText(jhagda, language, t)}
          help={jhagda.code === 'sale_exceeds_stock' && <GoodsReceived sheet={sheet} />}
        />
      )}
      <RowsInSteps
        of={sheet}
        open={rowsToAnswer(sheet)}
        onGrow={onGrow}
        rows={panktiyan.map((row, at) => (
          <SheetRow
            key={panktiId(row) || at}
            sheet={sheet}
            row={row}
            look="v2"
            words={words}
            whyOpen={whyOpen}
            onCount={karSakta ? gintiBhejo : undefined}
          />
        ))}
      >
        {karSakta && (
          <div className={styles.approve}>
            <ApproveButton sheet={sheet} look="v2" label={t.approve} onApprove={left === 0 ? manzoorKaro : undefined} />
            {left > 0 && (
              <p className={styles.left} data-testid="parcha-manzoor-wajah">
                {words.yellowRowsFirst(left)}
              </p>
            )}
          </div>
        )}
      </RowsInSteps>
    </div>
  )
})
