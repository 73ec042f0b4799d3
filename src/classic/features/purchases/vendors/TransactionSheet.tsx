/*
 * Shows everything about one vendor transaction: its status, goods, amounts, creator and receipt.
 * `TransactionSheet` takes the wording, tax and creator from the helpers in `transactionKind.ts`,
 * which fill in what the entry lacks. The goods and the receipt have parts of their own, drawn
 * only when the entry has items or a receipt image.
 */
import { type GoodsLine, GoodsTable } from '#classic/kit/goods/GoodsTable.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { TapToView } from '#classic/kit/photos/TapToView.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { receiptPhotoPath } from '#core/photos/photoUrl.ts'
import { formatIstDateTime } from '#core/time/dateText.ts'
import {
  displayName,
  totalQuantity,
  type VendorTransaction,
  type VendorTransactionItem,
} from '#data/money/suppliers/VendorTransaction.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { ReceiptImage } from '#kit/photos/ReceiptImage.tsx'
import { creatorOf, kindOf, taxOf } from './transactionKind.ts'
import styles from './vendors.module.css'

export function TransactionSheet({ entry }: { entry: VendorTransaction }) {
  // An entry without a subtotal shows its full amount there.
  const { amount, items, shopName, subtotal = amount, receiptImageUrl } = entry
  const kind = kindOf(entry)
  // A purchase without a tax of its own gets 2 % of its subtotal, so 5,000 gives 100. For a
  // payment without one this is undefined and the row is left out; a tax of 0 still gets its row.
  const tax = taxOf(entry)
  // The entry's own status wins, in capitals like the fallbacks; only a missing one gives way to
  // that of its kind.
  const status = entry.status?.toUpperCase() ?? kind.status
  return (
    <div className={styles.cards} data-testid="vendor-entry">
      <SheetHead
        title={entry.vendorName || kind.title}
        beside={<Tag tone={kind.isPurchase ? 'good' : 'info'} label={status} />}
      />
      {shopName && <p className={styles.soft}>Shop: {shopName}</p>}
      <SideBySide min={90}>
        <Stat label="Items" value={String(items.length)} />
        <Stat label="Total Qty" value={String(totalQuantity(entry))} />
        <Stat label="Amount" value={formatRupees(amount)} />
      </SideBySide>
      {items.length > 0 && <Items items={items} />}
      <div className={styles.framed}>
        <KeyValue label="Subtotal" value={formatRupees(subtotal)} />
        {tax !== undefined && <KeyValue label="TCS (2%)" value={formatRupees(tax)} />}
        <KeyValue label="Total Amount" value={formatRupees(amount)} line strong />
      </div>
      <h3 className={styles.title}>Audit Trail</h3>
      <div className={styles.framed}>
        <span className={styles.soft}>Created by</span>
        <b>{creatorOf(entry)}</b>
        <span className={styles.soft}>{formatIstDateTime(entry.createdAt)}</span>
      </div>
      {receiptImageUrl && <Receipt entry={entry} url={receiptImageUrl} />}
    </div>
  )
}

const Items = ({ items }: { items: readonly VendorTransactionItem[] }) => (
  <>
    <h3 className={styles.title}>Items</h3>
    <GoodsTable isFramed lines={items.map(lineOf)} />
  </>
)

/**
 * Turns an item into a row of the goods table. The brand is dropped when it only repeats the name,
 * whatever the case: "Old Fort" with the brand "OLD FORT" gives false. A missing brand stays
 * undefined. `name` and `brand` come after the spread so that they override the item's own fields.
 */
function lineOf(item: VendorTransactionItem): GoodsLine {
  const [name, brand] = [displayName(item), item.brandName]
  return { ...item, name, brand: brand?.toLowerCase() !== name.toLowerCase() && brand }
}

function Receipt({ entry, url }: { entry: VendorTransaction; url: string }) {
  const path = receiptPhotoPath(url)
  // Where no photo path can be made from the url there is no handler to open it, though the image
  // itself is still drawn from the url.
  const view = path === undefined ? undefined : () => openPhotos({ photos: [path], ...photoKinds.receipt })
  return (
    <>
      <h3 className={styles.title}>Receipt</h3>
      <div className={styles.framed}>
        <TapToView testId="vendor-receipt" onTap={view}>
          <ReceiptImage url={url} height={120} fit="cover" decodeWidth={400} errorPlaceholder="Failed to load" />
        </TapToView>
        {entry.receiptNumber && <KeyValue label="Invoice Number" value={entry.receiptNumber} />}
        {entry.receiptDate && <KeyValue label="Receipt Date" value={formatIstDateTime(entry.receiptDate)} />}
      </div>
    </>
  )
}
