/*
 * Joins a checked sheet to the shared table of rows: it supplies the words, the text of a refusal
 * and the help that goes with it, and passes counts and approval on to the caller. It sends
 * nothing itself; only the button for received goods acts here, by changing the selected shop and
 * opening a tool.
 */
import { observer } from 'mobx-react-lite'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { sheetRefusal } from '#data/sales/sale-sheets/sheetRefusal.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { openTool, toolTexts } from '#features/tools/screens.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CheckedRows } from '#kit/sales/sheet-rows/CheckedRows.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { sheetCheckTexts } from './texts/index.ts'

/**
 * The results are unknown, so plain and async callbacks fit alike. onGrow may be left out, as in
 * the gallery.
 */
interface Props {
  sheet: CheckedSheet
  gintiBhejo: (row: string, quantity: number) => unknown
  manzoorKaro: () => unknown
  onGrow?: (rows: HTMLElement) => void
}

/** What else can be done about bottles that the shelf hasn't got, in the sheet's own shop. */
function GoodsReceived({ sheet }: Pick<Props, 'sheet'>) {
  const app = useApp()
  // The sentence is given the tool's name, the same word that labels the button below, so the two
  // can't differ.
  const { correctOrFill } = useTexts(sheetCheckTexts)
  const { received } = useTexts(toolTexts)
  const enter = async () => {
    const shopId = sheet.record?.shopId
    // The shop is selected first, and the tool opens only if that succeeds; else the goods could
    // be entered for another shop.
    if (shopId && (await app.get(ShopSelectionProvider).selectShopById(shopId))) await openTool(app, 'received')
  }
  return (
    <>
      {correctOrFill(received)}
      <Button look="v2" kind="text" fontSize={15} label={received} testId="parcha-maal-aaya" onTap={enter} />
    </>
  )
}

/** The rows of a sale sheet, for whoever may approve it. */
export const V2JaanchPanktiyan = observer(function V2JaanchPanktiyan(props: Props) {
  const { sheet, gintiBhejo, manzoorKaro, onGrow } = props
  // The refusal is kept on the sheet. Any code is worded by sheetRefusal, but only
  // sale_exceeds_stock brings the help.
  const { jhagda } = sheet
  const { language } = useApp().get(Bhasha)
  const words = useTexts(saleSheetTexts)
  return (
    <CheckedRows
      sheet={sheet}
      look="v2"
      words={words}
      label={useTexts(sheetCheckTexts).approve}
      refused={sheetRefusal(jhagda, language, words)}
      help={jhagda?.code === 'sale_exceeds_stock' && <GoodsReceived sheet={sheet} />}
      onGrow={onGrow}
      onCount={gintiBhejo}
      onApprove={manzoorKaro}
    />
  )
})
