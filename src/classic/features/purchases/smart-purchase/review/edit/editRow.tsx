import { type ReactNode, useState } from 'react'
import { rowValues } from '#classic/data/purchases/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import type { App } from '#core/App.ts'
import { Button } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { ClockIcon, DeleteIcon, ForwardIcon, ReceiptIcon, StockIcon, UploadIcon, WarningIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { ActionChip } from '../cards/ActionChip.tsx'
import type { PurchaseReview, RowChange } from '../PurchaseReview.ts'
import { pickAlternative } from '../pick/pickAlternative.tsx'
import { productName, wantsPastPurchase } from '../rowChecks.ts'
import { exactRupees } from '../rupees.ts'
import { disambiguateRow } from './disambiguateRow.tsx'
import styles from './edit.module.css'
import {
  fieldsOf,
  SHORTAGE_REASONS,
  savedFields,
  stockLine,
  takeLastCost,
  typeAmount,
  typeCost,
  typeQuantity,
  typeReceived,
} from './editFields.ts'
import { removeRowWithUndo } from './removeRow.ts'

type EditEnd = { readonly save: RowChange } | 'product' | 'pastBill' | 'remove'

/** Puts right what was read of a row, or says that it is something else. */
export async function editRow(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const end = await showSheet<EditEnd>((close) => <EditSheet row={row} onEnd={close} />, {
    look: 'older',
    maxHeight: 0.95,
    testId: 'purchase-edit',
  })
  if (!end || !review.isShown) return
  if (end === 'remove') return removeRowWithUndo(app, review, row)
  if (end === 'pastBill') return disambiguateRow(app, review, row)
  if (end === 'product') {
    await pickAlternative(review, row)
    return review.isShown ? editRow(app, review, row) : undefined
  }
  review.change(row, end.save)
  app.platform.haptics.medium()
}

interface Props {
  row: SmartPurchaseItem
  onEnd: (end?: EditEnd) => void
}

const REASONS = SHORTAGE_REASONS.map((value) => ({ value, label: value.replaceAll('_', ' ') }))

function EditSheet({ row, onEnd }: Props) {
  const [fields, setFields] = useState(() => fieldsOf(row))
  const { brandName, size } = row
  const { lastCost, resolvedDisplayName } = rowValues(row)
  // Two sizes of one brand are called the same: whoever has picked the wrong one must get back.
  const mayChange = resolvedDisplayName !== brandName || row.alternativeMatches.length > 0
  const toStock = stockLine(fields, row)
  const plain = (key: keyof typeof fields) => (text: string) => setFields({ ...fields, [key]: text })
  return (
    <div className={styles.sheet}>
      <SheetHead title="Edit Purchase Item" />
      <div className={styles.source}>
        <p>
          <ReceiptIcon width={18} height={18} aria-hidden="true" />
          <span>{[brandName, size].filter(Boolean).join(' · ')}</span>
        </p>
        {mayChange && (
          <Tap testId="edit-product" onTap={() => onEnd('product')}>
            <ForwardIcon width={18} height={18} aria-hidden="true" />
            <span>
              Matched: <DisplayNameText {...productName(row)} maxLines={2} />
            </span>
            <b>Change ▸</b>
          </Tap>
        )}
      </div>
      <SideBySide>
        <Figure
          label="Billed qty (btl)"
          isWhole
          value={fields.quantity}
          testId="edit-quantity"
          onChange={(text) => setFields(typeQuantity(fields, text, row))}
        />
        <Figure
          label="Total amount (₹)"
          value={fields.amount}
          testId="edit-amount"
          onChange={(text) => setFields(typeAmount(fields, text, row))}
        />
        <Figure
          label="Cost/btl (auto)"
          value={fields.cost}
          testId="edit-cost"
          onChange={(text) => setFields(typeCost(fields, text, row))}
        />
        <Figure label="Duty/btl" value={fields.duty} testId="edit-duty" onChange={plain('duty')} />
      </SideBySide>
      <p className={styles.hint}>Enter the Total amount — cost/btl = total ÷ qty fills in automatically.</p>
      {lastCost !== undefined && (
        <ActionChip
          tone="var(--indigo)"
          icon={<ClockIcon aria-hidden="true" />}
          label={`Use last cost ${exactRupees(lastCost)}/btl`}
          testId="edit-last-cost"
          onTap={() => setFields(takeLastCost(fields, row))}
        />
      )}
      {wantsPastPurchase(row) && (
        <Box title="Help us pick the right product" icon={<UploadIcon width={20} height={20} aria-hidden="true" />}>
          <p>
            Upload a previous purchase of this brand. We will read the flavour/variant from it, match it to your
            existing product, and learn it permanently for this shop.
          </p>
          <Button look="older" label="Upload past purchase" testId="edit-past" onTap={() => onEnd('pastBill')} />
        </Box>
      )}
      <Box title="Report shortage or leak (optional)" icon={<WarningIcon width={20} height={20} aria-hidden="true" />}>
        <Figure
          label="Received (btl) — if fewer than billed"
          isWhole
          value={fields.received}
          testId="edit-received"
          onChange={(text) => setFields(typeReceived(fields, text, row))}
        />
        <p>Advanced: split into leakage vs short-received</p>
        <SideBySide>
          <Figure
            label="Leakage (btl)"
            isWhole
            value={fields.leakage}
            testId="edit-leakage"
            onChange={plain('leakage')}
          />
          <Figure
            label="Short received (btl)"
            isWhole
            value={fields.short}
            testId="edit-short"
            onChange={plain('short')}
          />
        </SideBySide>
        {toStock && (
          <p className={styles.toStock} role="status" data-testid="edit-to-stock">
            <StockIcon width={18} height={18} aria-hidden="true" />
            {toStock}
          </p>
        )}
        <ChoiceChips
          look="outlined"
          items={REASONS}
          value={fields.reason}
          onPick={(reason) => setFields({ ...fields, reason: reason === fields.reason ? undefined : reason })}
        />
      </Box>
      <Button
        look="older"
        kind="text"
        danger
        icon={<DeleteIcon width={20} height={20} aria-hidden="true" />}
        label="Remove from purchase"
        testId="edit-remove"
        onTap={() => onEnd('remove')}
      />
      <div className={styles.ends}>
        <Button look="older" kind="outlined" label="Cancel" onTap={() => onEnd()} />
        <Button
          look="older"
          accent="var(--indigo)"
          label="Save Changes"
          testId="edit-save"
          onTap={() => onEnd({ save: savedFields(fields, row) })}
        />
      </div>
    </div>
  )
}

interface FigureProps {
  label: string
  value: string
  isWhole?: boolean
  testId: string
  onChange: (text: string) => void
}

const Figure = ({ isWhole, ...props }: FigureProps) => (
  <CustomTextField {...props} keyboard={isWhole ? 'numeric' : 'decimal'} filter={isWhole ? 'whole' : 'decimal2'} />
)

const Box = ({ title, icon, children }: { title: string; icon: ReactNode; children: ReactNode }) => (
  <section className={styles.box}>
    <h3>
      {icon}
      {title}
    </h3>
    {children}
  </section>
)
