import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import { countOf } from '#classic/core/text/countOf.ts'
import {
  daysUntilExpiry,
  type ExciseLicense,
  expiryText,
  LICENSE_TYPES,
  licenseStatus,
  statusText,
} from '#classic/data/reports/excise/ExciseLicense.ts'
import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { BanknotesIcon, RefreshIcon, ShieldIcon, WarningIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Page } from '#kit/layout/Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { ExciseBar } from '../ExciseBar.tsx'
import styles from '../excise.module.css'
import { STATUS_TONES, shortDate, TONES, TYPE_TONES, tint } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'
import { payFee } from './payFee.tsx'
import { renewLicense } from './renewLicense.tsx'

export default observer(function LicenseDetail({ license: given, close }: ScreenProps<{ license: ExciseLicense }>) {
  const { licenses } = useApp().get(ExciseProvider)
  // Once it is renewed, a page that still says "expired" would have it renewed again.
  const license = licenses.value?.find(({ id }) => id === given.id) ?? given
  const now = useNow()
  const status = licenseStatus(license, now)
  const needsAttention = status !== 'active'
  const [tone, typeTone] = [STATUS_TONES[status], TYPE_TONES[license.licenseType]]
  const { label, categories } = LICENSE_TYPES[license.licenseType]
  const days = daysUntilExpiry(license, now)
  return (
    <Page look="older" top={<ExciseBar title="License Details" close={close} />} testId="license-detail">
      <section className={styles.banner} style={{ '--tone': tone } as CSSProperties}>
        <ShieldIcon width={64} height={64} aria-hidden="true" />
        <strong>{label}</strong>
        {license.licenseNumber}
        <span className={styles.badge} data-testid="license-status">
          {statusText(license, now)}
        </span>
      </section>
      <div className={styles.cards} style={{ padding: 16 }}>
        <Panel title="License Information">
          <KeyValue label="License Type" value={label} />
          <KeyValue label="License Number" value={license.licenseNumber} />
          <KeyValue label="Issuing Authority" value={license.issuingAuthority ?? 'Unknown'} />
          <KeyValue label="Issue Date" value={shortDate(license.issueDate)} />
          <KeyValue label="Expiry Date" value={shortDate(license.expiryDate)} tone={tone} testId="license-expiry" />
          {needsAttention && <KeyValue label="Days Until Expiry" value={countOf(days, 'day')} tone={tone} />}
        </Panel>
        <Panel title="Financial Information">
          <KeyValue label="Monthly License Fee" value={formatWholeRupees(license.monthlyFee)} />
          <KeyValue label="Annual Fee" value={formatWholeRupees(license.monthlyFee * 12)} />
        </Panel>
        <Panel title="Permitted Categories">
          <div className={styles.chips}>
            {categories.map((category) => (
              <Tag key={category} label={category} ink={typeTone} fill={tint(typeTone)} shape="pill" />
            ))}
          </div>
        </Panel>
        {needsAttention && (
          <Panel
            title={status === 'expired' ? 'License Expired' : 'License Expiring Soon'}
            icon={<WarningIcon width={24} height={24} aria-hidden="true" />}
            tone={tone}
          >
            <p>
              {status === 'expired'
                ? 'This license has expired. Please renew immediately to avoid penalties.'
                : `This license will expire ${expiryText(license, now)}. Please renew before expiry.`}
            </p>
          </Panel>
        )}
        {needsAttention && (
          <CustomButton
            label="Renew License"
            icon={<RefreshIcon />}
            accent={TONES.green}
            testId="license-renew"
            onTap={() => renewLicense(license)}
          />
        )}
        <CustomButton
          label="Pay Monthly Fee"
          icon={<BanknotesIcon />}
          testId="license-pay"
          onTap={() => payFee(license)}
        />
      </div>
    </Page>
  )
})
