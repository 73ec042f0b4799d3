/*
 * Draws one supplier as a tappable card: name, city and masked phone on the left, signed balance
 * with a status chip at the side. Colour and chip both go by isDue. The row is memoised, so a
 * render of the list redraws it only when the vendor object or onTap is another one.
 */
import { memo } from 'react'
import { formatSignedRupees } from '#core/money/amountText.ts'
import { maskedPhone } from '#core/phone/maskedPhone.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import { isDue, type Vendor } from '#data/money/suppliers/Vendor.ts'
import { V2Chip } from '#kit/controls/Tag.tsx'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './suppliers.module.css'
import { supplierScreenTexts } from './texts/index.ts'

interface Props {
  vendor: Vendor
  onTap: (vendor: Vendor) => unknown
}

export const SupplierRow = memo(function SupplierRow({ vendor, onTap }: Props) {
  // A city of blanks trims to an empty string and counts as missing: the dot stands only between
  // two parts that are there.
  const [city, phone] = [vendor.city?.trim(), maskedPhone(vendor.phone ?? '')]
  return (
    <Card look="v2" gap="0 0 10px" pad={14} testId={`v2-godam-${vendor.id}`} onTap={() => onTap(vendor)}>
      <Row
        inCard
        title={vendor.name}
        sub={
          (city || phone) && (
            <>
              {city}
              {city && phone && ' · '}
              <span className={styles.whole}>{phone}</span>
            </>
          )
        }
        side={
          <Amount
            text={formatSignedRupees(vendor.outstandingBalance)}
            tone={isDue(vendor) ? 'var(--warn)' : 'var(--accent)'}
          >
            <Status vendor={vendor} />
          </Amount>
        }
      />
    </Card>
  )
})

function Status({ vendor }: { vendor: Vendor }) {
  const t = useTexts(supplierTexts)
  const { inactive } = useTexts(supplierScreenTexts)
  // Inactive wins over the balance: a switched-off supplier with money due gets this chip, while
  // the amount beside it keeps the warning colour.
  if (!vendor.isActive) return <V2Chip tone="bad" label={inactive} />
  return isDue(vendor) ? <V2Chip tone="warn" label={t.due} /> : <V2Chip tone="good" label={t.settled} />
}
