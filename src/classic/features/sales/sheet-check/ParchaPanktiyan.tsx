import { observer } from 'mobx-react-lite'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CheckedRows } from '#kit/sales/sheet-rows/CheckedRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { refusedText } from './refusedText.ts'
import { olderSheetCheckTexts } from './texts/index.ts'

interface Props {
  sheet: CheckedSheet
  /** Missing for whoever may not answer. */
  gintiBhejo: ((row: string, quantity: number) => unknown) | undefined
  manzoorKaro: () => unknown
  /** Whoever looks may act on the sheet now. */
  karSakta: boolean
  /** Sends the sheet back to the shop. */
  wapasBhejo?: (() => unknown) | undefined
}

/** The older screens' rows of a sale sheet. */
export default observer(function ParchaPanktiyan({ sheet, gintiBhejo, manzoorKaro, karSakta, wapasBhejo }: Props) {
  const t = useTexts(olderSheetCheckTexts)
  return (
    <CheckedRows
      sheet={sheet}
      look="older"
      words={t}
      label={t.approve}
      refused={refusedText(useApp(), sheet.jhagda)}
      onCount={gintiBhejo}
      onApprove={karSakta ? manzoorKaro : undefined}
    >
      {wapasBhejo && (
        <CustomButton
          kind="outlined"
          danger
          label={t.sendBack}
          testId="parcha-wapas"
          onTap={karSakta ? wapasBhejo : undefined}
        />
      )}
    </CheckedRows>
  )
})
