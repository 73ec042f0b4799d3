/*
 * Draws a vendor as a tappable card for a list, with status, balance, contacts, purchases and
 * credit limit. What a tap does is left to the caller. The icon and the status tag are exported
 * too, so the page with the vendor's details shows the same marks.
 */
import { formatRupees } from '#core/money/rupees.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { MailIcon, OfficeIcon, PhoneIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { vendorTexts } from './texts/index.ts'
import styles from './vendors.module.css'

export function VendorCard({ vendor, onTap }: { vendor: Vendor; onTap: () => unknown }) {
  const t = useTexts(vendorTexts)
  const { id, name, phone, email, creditLimit, totalPurchases, outstandingBalance } = vendor
  // The warning needs a balance strictly above 80% of the limit. With a limit of 10,000 the line
  // is 8,000: owing 8,000 shows no tag, owing 8,001 does. A limit of 0 puts the line at 0, so any
  // balance above 0 is tagged. The dot between the contacts appears only when both phone and email
  // are there.
  return (
    <Card pad={16} testId={`vendor-${id}`} onTap={onTap}>
      <span className={styles.card}>
        <span className={styles.head}>
          <VendorIcon isActive={vendor.isActive} />
          <span className={styles.words}>
            <span className={styles.name} data-lines="2">
              {name}
            </span>
            <span className={styles.tags}>
              <ActiveTag isActive={vendor.isActive} />
              {outstandingBalance > 0.8 * creditLimit && (
                <Tag tone="warn" icon={<WarningIcon />} label={t.highOutstanding} />
              )}
            </span>
          </span>
          <span className={styles.owed} data-due={outstandingBalance > 0 || undefined}>
            <b>{formatRupees(outstandingBalance)}</b>
            <span>{t.outstanding}</span>
          </span>
        </span>
        {(phone || email) && (
          <span className={styles.contacts}>
            {phone && (
              <span>
                <PhoneIcon /> {phone}
              </span>
            )}
            {phone && email && '•'}
            {email && (
              <span>
                <MailIcon /> {email}
              </span>
            )}
          </span>
        )}
        <SideBySide>
          <Box label={t.totalPurchases} rupees={totalPurchases} />
          <Box label={t.creditLimit} rupees={creditLimit} />
        </SideBySide>
      </span>
    </Card>
  )
}

/**
 * A labelled amount; it takes the raw number and formats it itself.
 */
const Box = ({ label, rupees }: { label: string; rupees: number }) => (
  <span className={styles.box}>
    <span>{label}</span>
    <b>{formatRupees(rupees)}</b>
  </span>
)

/**
 * The attribute is left off for an inactive vendor, so styles can go by its presence alone.
 */
export const VendorIcon = ({ isActive }: { isActive: boolean }) => (
  <span className={styles.icon} data-active={isActive || undefined}>
    <OfficeIcon width={24} />
  </span>
)

/**
 * Always renders a tag, for inactive vendors too, since the state is told in words and not by
 * colour alone.
 */
export function ActiveTag({ isActive }: { isActive: boolean }) {
  const { active, inactive } = useTexts(vendorTexts)
  return <Tag tone={isActive ? 'good' : 'info'} label={isActive ? active : inactive} />
}
