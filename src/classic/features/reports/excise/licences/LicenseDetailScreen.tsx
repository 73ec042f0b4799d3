/*
 * Shows one licence in full, with its fees and permitted categories, and starts its renewal or the
 * payment of its fee. The licence it was opened with serves only to find the current one in the
 * provider's list. Everything below, including what both buttons pass on, is taken from that
 * current one. As an observer, the page redraws when the list changes, so a renewal shows up
 * without reopening it.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { formatWholeRupees } from '#core/money/rupees.ts'
import {
  daysUntilExpiry,
  type ExciseLicense,
  LICENSE_TYPES,
  licenseStatus,
  statusText,
} from '#data/stock/excise/ExciseLicense.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { exciseTexts } from '#data/stock/excise/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { BanknotesIcon, RefreshIcon, ShieldIcon, WarningIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { STATUS_TONES, TONES, TYPE_TONES, tint } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'
import { excisePageTexts } from '../texts/index.ts'
import { payFee } from './payFee.tsx'
import { renewLicense } from './renewLicense.tsx'

/**
 * The prop is renamed to "given" so that the name "license" is left for the fresh one. Use "given"
 * for nothing but its id and as the fallback.
 */
export default observer(function LicenseDetail({ license: given, close }: ScreenProps<{ license: ExciseLicense }>) {
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  // The list may be undefined or may lack this id; the lookup then falls back to the licence
  // handed in, so the page always has something to draw.
  const { licenses } = app.get(ExciseProvider)
  // Once it is renewed, a page that still says "expired" would have it renewed again.
  const license = licenses.value?.find(({ id }) => id === given.id) ?? given
  // One moment for status, wording and days left, so that they can't contradict each other within
  // a render.
  const now = useNow()
  const status = licenseStatus(license, now)
  // True for both expired and expiring soon. It brings in the row of days left and the warning
  // panel, which then choose their words by the status or the days.
  const needsAttention = status !== 'active'
  // The status colours the banner, the expiry date and the warnings; the type colours only the
  // chips of the categories.
  const [tone, typeTone] = [STATUS_TONES[status], TYPE_TONES[license.licenseType]]
  const words = useTexts(exciseTexts)
  const label = words[license.licenseType]
  // Negative once the expiry day has passed, and then the row says that it has expired instead of
  // giving a number. Zero is still shown as a count of days.
  const days = daysUntilExpiry(license, now)
  // The annual fee is not a field of the licence but twelve monthly ones: 50,000 a month make
  // 600,000. Renewing and paying are offered whatever the status, so an active licence can be
  // renewed early.
  return (
    <Page title={t.licenseDetails} onBack={close} testId="license-detail">
      <section className={styles.banner} style={{ '--tone': tone } as CSSProperties}>
        <ShieldIcon width={64} />
        <strong>{label}</strong>
        {license.licenseNumber}
        <span className={styles.badge} data-testid="license-status">
          {statusText(words, license, now)}
        </span>
      </section>
      <div className={styles.cards} style={{ padding: 16 }}>
        <Panel title={t.licenseInformation}>
          <KeyValue label={t.licenseType} value={label} />
          <KeyValue label={t.licenseNumber} value={license.licenseNumber} />
          <KeyValue label={t.issuingAuthority} value={license.issuingAuthority ?? older.unknown} />
          <KeyValue label={t.issueDate} value={formatPaperDay(license.issueDate)} />
          <KeyValue
            label={t.expiryDate}
            value={formatPaperDay(license.expiryDate)}
            tone={tone}
            testId="license-expiry"
          />
          {needsAttention && (
            <KeyValue label={t.daysUntilExpiry} value={days < 0 ? t.hasExpired : older.days(days)} tone={tone} />
          )}
        </Panel>
        <Panel title={t.financialInformation}>
          <KeyValue label={t.monthlyLicenseFee} value={formatWholeRupees(license.monthlyFee)} />
          <KeyValue label={t.annualFee} value={formatWholeRupees(license.monthlyFee * 12)} />
        </Panel>
        <Panel title={t.permittedCategories}>
          <div className={shared.chips8}>
            {LICENSE_TYPES[license.licenseType].map((category) => (
              <Tag
                key={category}
                label={category === 'beer' || category === 'wine' ? older[category] : t[category]}
                ink={typeTone}
                fill={tint(typeTone)}
                shape="pill"
              />
            ))}
          </div>
        </Panel>
        {needsAttention && (
          <Panel
            title={status === 'expired' ? t.licenseExpired : t.licenseExpiringSoon}
            icon={<WarningIcon width={24} />}
            tone={tone}
          >
            <p>{status === 'expired' ? t.renewNow : t.willExpire(days)}</p>
          </Panel>
        )}
        <CustomButton
          label={t.renewLicense}
          icon={<RefreshIcon />}
          accent={TONES.green}
          testId="license-renew"
          onTap={() => renewLicense(app, license)}
        />
        <CustomButton
          label={t.payMonthlyFee}
          icon={<BanknotesIcon />}
          testId="license-pay"
          onTap={() => payFee(app, license)}
        />
      </div>
    </Page>
  )
})
