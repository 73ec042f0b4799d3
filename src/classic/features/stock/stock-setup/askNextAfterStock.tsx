import type { App } from '#core/App.ts'
import { stockNoticeTexts } from '#data/stock/stock/notices/texts/index.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'

/** The opening stock stands on the shelves; the day's sale comes next. true: open the group into which it is sent. */
export async function askNextAfterStock(app: App): Promise<boolean> {
  const bhasha = app.get(Bhasha)
  const answer = await confirm({
    title: bhasha.of(stockNoticeTexts).stockIsSetUp,
    text: <p data-testid="stock-ke-baad-bikri">{bhasha.configText('stock.after_apply_prompt')}</p>,
    yes: bhasha.configText('stock.open_sales_group'),
    no: bhasha.of(commonTexts).later,
    yesTestId: 'stock-ke-baad-sales-group',
  })
  return answer === true
}
