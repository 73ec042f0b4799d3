/*
 * Puts up a sheet with one file card, which opens the shop's printable PDF in the chat's PDF
 * screen. The file is described as a chat attachment, because both the card and that screen take
 * one.
 */
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import { sheetToPrint } from '#data/sales/sale-sheets/sheetToPrint.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { chatPdfScreen } from '#features/papers/pdf/screens.ts'
import { V2FileCard } from '#kit/chat/cards/V2FileCard.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { open } from '#kit/stack/open.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { StockProps } from './screens.ts'

/** The shop's own sale sheet, to print and fill in by hand. */
export const openParcha = (shop: StockProps['shop']): Promise<void> => showSheet(() => <Parcha shop={shop} />)

function Parcha({ shop }: { shop: StockProps['shop'] }) {
  const t = useTexts(saleSheetTexts)
  // A name of nothing but spaces counts as none: " Main Road " gives "Main Road - parcha.pdf", "
  // " gives plain "parcha.pdf".
  const name = shop.name.trim()
  // Built from the same kind of fields that a chat message's attachment is read from, so no second
  // way of making one is needed.
  const attachment = readChatAttachment(
    new JsonFields({
      kind: 'file',
      url: sheetToPrint(shop.id),
      name: name ? `${name} - parcha.pdf` : 'parcha.pdf',
      mime: 'application/pdf',
    }),
  )
  return (
    <div data-testid="v2-stock-parcha">
      <SheetHead title={t.sheetToPrint} />
      <V2FileCard
        attachment={attachment}
        name={t.sheetToPrint}
        subtitle={t.shopsSheetToPrint}
        keyId="stock-parcha"
        onOpen={() => open(chatPdfScreen, { attachment })}
      />
    </div>
  )
}
