/*
 * Shows one ledger entry in full: whose it is, the goods, the amounts, who entered it and the
 * receipt. All of it comes from the entry passed in, and nothing is fetched here apart from the
 * receipt image. Sections without data are left out, so a payment with no goods shrinks to its
 * counts, amounts and trail. The wording of the kind and the tax are worked out by helpers shared
 * with the list.
 */
import { type GoodsLine, GoodsTable } from '#classic/kit/goods/GoodsTable.tsx'
import { enteredBy } from '#classic/kit/goods/purchaseWords.ts'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { TapToView } from '#classic/kit/photos/TapToView.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import type { VendorTransaction, VendorTransactionItem } from '#data/money/suppliers/VendorTransaction.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { withoutSize } from '#data/stock/stock/bottleSize.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { taxOf, transactionKind } from './transactionKind.ts'
import styles from './vendors.module.css'

export function TransactionSheet({ entry }: { entry: VendorTransaction }) {
  // Without a subtotal of its own the entry shows its full amount there, so subtotal and total
  // read the same. The default steps in for `undefined` alone; a subtotal of 0 stays 0.
  const { amount, items, shopName, subtotal = amount, receiptImageUrl } = entry
  const bhasha = useApp().get(Bhasha)
  const t = useTexts(boughtTexts)
  const older = useTexts(olderTexts)
  const { moment } = useDates()
  const kind = transactionKind(bhasha, entry)
  // Compared with `undefined` below, not tested for truth, so a tax of 0 still gets its row while
  // a missing one gets none.
  const tax = taxOf(entry)
  // An empty vendor name counts as missing too, because `||` falls through to the title of the
  // kind.
  return (
    <div className={styles.cards} data-testid="vendor-entry">
      <SheetHead
        title={entry.vendorName || kind.title}
        beside={<Tag tone={kind.isPurchase ? 'good' : 'info'} label={kind.status} />}
      />
      {shopName && <p className={styles.soft}>{t.shopNamed(shopName)}</p>}
      <SideBySide min={90}>
        <Stat label={t.items} value={String(items.length)} />
        <Stat label={t.totalQty} value={String(bottlesOf(entry.items))} />
        <Stat label={older.amount} value={formatRupees(amount)} />
      </SideBySide>
      {items.length > 0 && <Items items={items} />}
      <div className={styles.framed}>
        <KeyValue label={older.subtotal} value={formatRupees(subtotal)} />
        {tax !== undefined && <KeyValue label={t.tcs} value={formatRupees(tax)} />}
        <KeyValue label={older.totalAmount} value={formatRupees(amount)} line strong />
      </div>
      <h3 className={styles.title}>{t.auditTrail}</h3>
      <div className={styles.framed}>
        <span className={styles.soft}>{t.createdBy}</span>
        <b>{enteredBy(bhasha, entry)}</b>
        <span className={styles.soft}>{moment(entry.createdAt)}</span>
      </div>
      {receiptImageUrl && <Receipt entry={entry} url={receiptImageUrl} />}
    </div>
  )
}

/**
 * Rendered only when there is at least one item, so it needs no wording for an empty table.
 */
function Items({ items }: { items: readonly VendorTransactionItem[] }) {
  const t = useTexts(boughtTexts)
  return (
    <>
      <h3 className={styles.title}>{t.items}</h3>
      <GoodsTable isFramed lines={items.map(lineOf)} />
    </>
  )
}

/**
 * Fits an item to a row of the goods table. The spread comes first, so the shortened name and the
 * checked brand replace whatever the item carried under those keys.
 */
function lineOf(item: VendorTransactionItem): GoodsLine {
  const [name, brand] = [withoutSize(item.productName, item.size), item.brandName]
  // Drops a brand that would merely repeat the name, whatever the case of its letters. The name
  // "Old Barrel" with the brand "OLD BARREL" gives `false`, so no brand is passed; with the brand
  // "Hill Farm" both are kept. A missing brand differs from the name but stays `undefined`.
  return { ...item, name, brand: brand?.toLowerCase() !== name.toLowerCase() && brand }
}

/**
 * Takes the address apart from the entry because the caller has already checked that it is there,
 * which spares a second check. The same address feeds the small preview and the full view opened
 * by a tap. Number and date are shown independently, each only if present.
 */
function Receipt({ entry, url }: { entry: VendorTransaction; url: string }) {
  const t = useTexts(boughtTexts)
  const { receipt } = useTexts(olderTexts)
  const { moment } = useDates()
  return (
    <>
      <h3 className={styles.title}>{receipt}</h3>
      <div className={styles.framed}>
        <TapToView testId="vendor-receipt" onTap={() => openPhotos({ photos: [url], ...photoKinds.receipt })}>
          <AuthNetworkImage
            url={url}
            height={120}
            fit="cover"
            decodeWidth={400}
            error={<span>{t.photoNotLoaded}</span>}
          />
        </TapToView>
        {entry.receiptNumber && <KeyValue label={t.invoiceNumber} value={entry.receiptNumber} />}
        {entry.receiptDate && <KeyValue label={t.receiptDate} value={moment(entry.receiptDate)} />}
      </div>
    </>
  )
}
