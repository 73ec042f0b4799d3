/*
 * Puts a supplier's contact details into a card, one labelled line for each that is filled in. The
 * lines share one layout, and the phone line alone has state: whether its number is shown in full.
 */
import { type ReactNode, useState } from 'react'
import { maskedPhone } from '#core/phone/maskedPhone.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import { type Vendor, vendorAddress } from '#data/money/suppliers/Vendor.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { HiddenIcon, VisibleIcon } from '#kit/icons.ts'
import { V2FormCard } from '#kit/layout/Card.tsx'
import shared from '#kit/theme/shared.module.css'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './suppliers.module.css'

/** How to reach the supplier. Shows nothing when nothing is known. */
export function SupplierContactCard({ vendor }: { vendor: Vendor }) {
  const t = useTexts(supplierTexts)
  // Trimming turns a field of spaces into an empty string, which then counts as missing below.
  const [person, phone, taxId] = [vendor.contactPerson, vendor.phone, vendor.taxId].map((text) => text?.trim())
  const address = vendorAddress(vendor)
  // Without this check a supplier with no details would get a card with nothing but its heading.
  if (!person && !phone && !taxId && !address) return null
  return (
    <V2FormCard testId="v2-supd-jaankari">
      <div className={styles.lines}>
        <h2>{t.details}</h2>
        {person && <Line label={t.contactPerson}>{person}</Line>}
        {phone && <PhoneLine phone={phone} />}
        {taxId && <Line label={t.gst}>{taxId}</Line>}
        {address && <Line label={t.address}>{address}</Line>}
      </div>
    </V2FormCard>
  )
}

const Line = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className={styles.line}>
    <span className={shared.soft14}>{label}</span>
    <span>{children}</span>
  </div>
)

/** Shows the number only after a tap: somebody may look over the user's shoulder. */
function PhoneLine({ phone }: { phone: string }) {
  const t = useTexts(supplierTexts)
  // Starts hidden each time the line is mounted, and nothing outside this line knows of it.
  const [isShown, show] = useState(false)
  // The icon shows what a tap will do, not how things are now; aria-pressed tells the present
  // state.
  const Eye = isShown ? HiddenIcon : VisibleIcon
  return (
    <Tap className={styles.phone} aria-pressed={isShown} testId="v2-supd-phone" onTap={() => show(!isShown)}>
      <Line label={t.phone}>{isShown ? phone : maskedPhone(phone)}</Line>
      <Eye width={22} />
    </Tap>
  )
}
