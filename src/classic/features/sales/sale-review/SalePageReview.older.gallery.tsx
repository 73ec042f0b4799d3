/*
 * Shows the pieces of the sale review on one page, with data to try them on. With a selected shop
 * it loads that shop's photographed sales, otherwise it takes the built-in sample. The first sale
 * that has an AI summary then feeds the badges, the receipt, the doubts and the totals, while the
 * register has rows of its own. Each section keeps its own state, and the buttons open the same
 * sheets and popups that screens.ts defines.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { OcrReviewRows } from '#classic/kit/register/OcrReviewRows.tsx'
import type { OcrReviewRow } from '#classic/kit/register/reviewRows.ts'
import { AmountFilledMark, PurchaseMissingNotice } from '#classic/kit/sales/SaleRowMarks.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Load } from '#core/async/Load.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { validationOf } from '#data/sales/sale-entry/AIValidationResult.ts'
import { saleOf } from '#data/sales/sale-entry/Sale.ts'
import { type DailySalesRecord, readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale, salesPage } from '#data/sales/sales/dailySalesCalls.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'

import {
  AIValidationBadge,
  AlternativeCandidatesPicker,
  addItemSheet,
  openReceipts,
  productIssuePopup,
  ReceiptTableWidget,
  renameShortcutSheet,
  SaleGrandTotalCard,
  showAiValidation,
} from './screens.ts'

/**
 * Uses the server's field names, because readDailySalesRecord reads it like an answer. The figures
 * agree with each other: 16 opening less 4 sold leaves 12, and a price of 180 makes a total of
 * 720. The five sample prices add up to 6910, and four of each give the sample's 27,640. Fields in
 * `more` come last and replace the defaults.
 */
const item = (product_id: string, product_name: string, unit_price: number, more: JsonObject = {}) => ({
  product_id,
  product_name,
  quantity: 4,
  unit_price,
  total_amount: unit_price * 4,
  opening_stock: 16,
  closing_stock: 12,
  ...more,
})

/**
 * The entered 4 is the quantity that `item` gives each product. For a type with "quantity" in it,
 * issueWords builds its own message and hint, so these two would show only for other types.
 */
const issue = { type: 'quantity', entered_value: 4, ocr_value: 6, message: 'The page shows more', suggestion: 'Look' }

/** For whoever isn't signed in. */
const sample = readDailySalesRecord(
  new JsonFields({
    id: 'sample',
    record_date: '2026-01-05',
    total_sales_amount: 27_640,
    validation_status: 'mismatches_found',
    items: [
      item('1', 'Bluekite Strong 650 ml', 180, { category_name: 'Beer' }),
      item('2', 'Mayurgarh Gold Reserve Premium Whisky - 750 ml', 1960),
      item('3', 'Old Fort 1 L', 2450),
      item('4', 'Old Fort 180 ml', 210),
      item('5', 'Village Spirit', 2110),
    ],
    validation_result: {
      ai_summary: {
        overall_accuracy: 79.6,
        critical_count: 1,
        warning_count: 1,
        matched_count: 3,
        missing_count: 2,
        recommendation: 'Count the marked items again.',
      },
      per_item_insights: [
        {
          product_id: '2',
          product_name: 'Mayurgarh Gold',
          status: 'critical',
          match_confidence: 92.4,
          issues: [issue],
        },
      ],
      missing_items_grouped: [
        { count: 2, items: [{ brand: 'Coral Bay', size: '180 ML', quantity: 2, price: 1180.5 }] },
      ],
    },
  }),
)

/**
 * The last one stands for a sale that has no status at all; as a React key it becomes 'none'.
 */
const STATUSES = ['verified', 'mismatches_found', 'processing', 'failed', 'pending', undefined]

/**
 * A plain row that needs no attention by default; whatever `more` holds wins over these values.
 */
const registerRow = (id: number, more: Partial<OcrReviewRow> = {}): OcrReviewRow => ({
  id: `${id}`,
  name: `Old Fort ${id}`,
  sizeText: '',
  sizeMl: 750,
  quantity: 12,
  rate: 620,
  dekho: false,
  mel: 'dukaanMeHai',
  ...more,
})
const REGISTER = [
  registerRow(1, { name: 'Mayurgarh Gold Reserve', dekho: true, mel: 'catalogSeMila', officialName: 'Mayurgarh Gold' }),
  registerRow(2, { name: 'मयूरगढ़ 750', mel: 'soochiMeNahi', dekho: true }),
  registerRow(3),
]
/**
 * Adds ids 4 to 300 after the three above, which makes 300 rows without a repeated id.
 */
const LONG_REGISTER = [...REGISTER, ...Array.from({ length: 297 }, (_, at) => registerRow(at + 4))]
/**
 * Built once when the module loads, so switching the table doesn't build it again. Sizes go round
 * in threes and each price is one rupee higher: row 0 is 180 ml at 90, row 299 is 750 ml at 389.
 */
const LONG_SALE = saleOf(
  readDailySalesRecord(
    new JsonFields({
      items: Array.from({ length: 300 }, (_, at) =>
        item(`${at}`, `Old Fort ${at} - ${[180, 375, 750][at % 3]} ml`, at + 90),
      ),
    }),
  ),
)

/** What a sale's photographed page says, beside the sale. With `?phone` it shows the sales of whoever is signed in. */
export default observer(function SalePageReviewGallery() {
  const app = useApp()
  const shops = app.get(ShopSelectionProvider)
  const shop = shops.selectedShop
  const sales = useLoad(
    (app) =>
      new Load(app, async () => {
        // Without a shop there is nothing to ask the server for.
        if (!shop) return [sample]
        const server = app.get(ApiClient)
        const { data } = await salesPage(server, shop.id, { size: 20 })
        // The list is filtered before the sales are read whole, so records without photos cost no
        // request. The reads run side by side, yet the results keep the order of the list.
        const whole = await Promise.all(
          (data?.records ?? []).filter(isPhotographed).map(({ id }) => dailySale(server, id)),
        )
        // A read that brought no data drops out here instead of leaving a hole.
        return whole.flatMap(({ data }) => data ?? [])
      }),
    [shop],
  )
  // Empty until the load has a value, so the list of sales fills in later.
  const found = sales.value ?? []
  // Falls back to the sample both while loading and when no loaded sale has a summary, so the
  // sections below have a sale to show from the first render.
  const checked = found.find((sale) => validationOf(sale)?.aiSummary) ?? sample
  return (
    <main data-look="older" style={{ display: 'grid', gap: 16, padding: 16, gridTemplateColumns: 'minmax(0, 1fr)' }}>
      <p style={{ display: 'flex', flexWrap: 'wrap', gap: 24 }}>
        {STATUSES.map((validationStatus) => (
          <AIValidationBadge
            key={validationStatus ?? 'none'}
            sale={{ ...checked, validationStatus, imageUrls: ['one'] }}
            onTap={() => report({ ...checked, validationStatus }, shop?.name)}
          />
        ))}
      </p>
      {found.map((sale) => (
        <div key={sale.id}>
          {sale.recordDate} · {sale.status} <AIValidationBadge sale={sale} onTap={() => report(sale, shop?.name)} />
        </div>
      ))}
      <CustomButton label="Receipts" onTap={() => openReceipts(app, checked.imageUrls.slice(0, 1), 'Receipt')} />
      <Receipt sale={checked} />
      <Doubts sale={checked} shopId={shop?.id ?? ''} shopName={shop?.name ?? 'Main Road'} />
      <Summary key={checked.id} sale={checked} />
      <Register />
    </main>
  )
})

/**
 * The key changes with the switch, so the table is mounted anew and carries no state from the
 * short sale to the long one. The insights stay those of the given sale in both cases.
 */
function Receipt({ sale }: { sale: DailySalesRecord }) {
  const [isLong, setIsLong] = useState(false)
  return (
    <>
      <CustomButton label="Table of 300 rows" testId="long-receipt" onTap={() => setIsLong(!isLong)} />
      <ReceiptTableWidget
        key={`${isLong}`}
        sale={isLong ? LONG_SALE : saleOf(sale)}
        insights={validationOf(sale)?.perItemInsights ?? []}
        onInsight={(insight) => open(productIssuePopup, { insight })}
      />
    </>
  )
}

/**
 * Defined below the component that uses it, which works because it is first called in a render,
 * after the whole module has run.
 */
const isPhotographed = ({ imageUrls }: DailySalesRecord) => imageUrls.length > 0

/**
 * Passing both callbacks is what makes showAiValidation offer both decisions. Here they only show
 * a message; no decision is sent.
 */
const report = (sale: DailySalesRecord, shopName: string | undefined) =>
  showAiValidation({
    sale,
    shopName,
    canAct: true,
    onApprove: () => SnackbarHelper.showSuccess('Approved'),
    onReject: () => SnackbarHelper.showInfo('Rejected'),
  })

/**
 * Makes a doubtful register row out of a real sale: the first item is the one in doubt, and up to
 * four others are its alternatives. The rename button opens the real sheet, so saving there does
 * call saveDisplayName.
 */
function Doubts({ sale, shopId, shopName }: { sale: DailySalesRecord; shopId: string; shopName: string }) {
  const [first, ...others] = sale.items
  // A sale without items has nothing to doubt, so the section is left out.
  if (!first) return null
  // The rate is that of the first alternative, so that one fits exactly; a sale with a single item
  // gets 0 and no alternatives. Confidence falls by a tenth each time: 0.876, 0.776, 0.676, 0.576.
  const row = {
    brandName: first.productName,
    ocrText: 'Mygd Gld 750',
    originalAiBrand: undefined,
    productId: first.productId,
    originalProductId: undefined,
    rate: others[0]?.unitPrice ?? 0,
    alternativeMatches: others.slice(0, 4).map(({ productId, productName, unitPrice }, at) => ({
      productId,
      brandName: productName,
      price: unitPrice,
      confidence: 0.876 - at / 10,
    })),
  }
  return (
    <section>
      {first.productName} <AmountFilledMark />
      <PurchaseMissingNotice receipt={12} />
      <AlternativeCandidatesPicker key={sale.id} row={row} shopId={shopId} shopName={shopName} onPicked={() => {}} />
      <CustomButton
        label="Rename label"
        testId="rename-label"
        onTap={() => open(renameShortcutSheet, { productId: first.productId, name: first.productName })}
      />
    </section>
  )
}

function Summary({ sale }: { sale: DailySalesRecord }) {
  const app = useApp()
  // Stock that the sale doesn't tell becomes 0 here, so these rows can't distinguish unknown from
  // empty.
  const items = saleOf(sale).items.map((item) => ({
    ...item,
    openingStock: item.openingStock ?? 0,
    closingStock: item.closingStock ?? 0,
  }))
  // The initial rows are taken from the sale only once. That is why the parent gives this
  // component the sale's id as its key: another sale mounts it anew.
  const [rows, setRows] = useState(() => items.slice(0, 1).map((row) => ({ ...row, rate: row.unitPrice })))
  // Covers the cases of the picker: the first candidate has a shop label with "Shop's own", its
  // first 10 characters, emphasised; the second has no opening stock; the rest are plain.
  const candidates = items.slice(1).map(({ productId = '', productName = '', unitPrice, openingStock }, at) => ({
    productId,
    brandName: productName,
    displayName: at === 0 ? `Shop's own ${productName}` : undefined,
    displayEmphasisStart: 0,
    displayEmphasisLength: at === 0 ? 10 : 0,
    mrp: unitPrice,
    openingStock: at === 1 ? 0 : openingStock,
  }))
  // Waits for the sheet to end. Closing it without a choice gives undefined and leaves the rows
  // alone.
  const add = async () => {
    const added = await open(addItemSheet, { candidates, categoryLabel: 'Whisky', sizeLabel: '750 ML' })
    const of = items.find(({ productId }) => productId === added?.item.productId)
    // Checking `added` is needed besides `of`: with no choice the search above looks for
    // undefined, which an item without a product id would match.
    if (added && of) setRows([...rows, { ...of, rate: of.unitPrice, quantity: added.quantity }])
  }
  return (
    <section>
      <SaleGrandTotalCard rows={rows} onVerify={() => openReceipts(app, sale.imageUrls, 'Receipts')} />
      <CustomButton label="Add Missing Item" testId="add-missing-item" onTap={add} />
    </section>
  )
}

function Register() {
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  // Makes a new set each time, since React ignores a state that is the same object. Choosing an id
  // twice keeps it once.
  const choose = ({ id }: OcrReviewRow, isOn: boolean) =>
    setChosen(new Set(isOn ? [...chosen, id] : [...chosen].filter((one) => one !== id)))
  // The long list begins with the same three rows, so what was chosen among them stays chosen
  // after the switch.
  const [rows, setRows] = useState(REGISTER)
  return (
    <div style={{ height: 640, border: '1px solid var(--divider)' }}>
      <OcrReviewRows
        rows={rows}
        nayaChosen={chosen}
        header={
          <CustomButton label="Register of 300 rows" testId="long-register" onTap={() => setRows(LONG_REGISTER)} />
        }
        columnLine="Brand · Opening · Closing"
        countLine={`${rows.length} rows`}
        submitLabel="Send"
        note="Nothing counts before it is sent."
        onRowTap={({ name }) => SnackbarHelper.showInfo(name)}
        onNayaChanged={choose}
        onSubmit={() => SnackbarHelper.showSuccess('Sent')}
      />
    </div>
  )
}
