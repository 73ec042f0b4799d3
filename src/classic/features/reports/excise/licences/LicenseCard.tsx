import {
  type ExciseLicense,
  expiryText,
  LICENSE_TYPES,
  licenseStatus,
  statusText,
} from '#classic/data/reports/excise/ExciseLicense.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { ErrorMarkIcon, ShieldIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { IconBox } from '#kit/layout/IconBox.tsx'
import styles from '../excise.module.css'
import { STATUS_TONES, shortDate, TYPE_TONES, tint } from '../exciseFigures.ts'

interface Props {
  license: ExciseLicense
  now: Date
  onTap: () => unknown
}

export function LicenseCard({ license, now, onTap }: Props) {
  const { licenseType, licenseNumber, issueDate, expiryDate, issuingAuthority, monthlyFee } = license
  const status = licenseStatus(license, now)
  const [tone, typeTone] = [STATUS_TONES[status], TYPE_TONES[licenseType]]
  const isFine = status === 'active'
  const Icon = status === 'expired' ? ErrorMarkIcon : WarningIcon
  return (
    <Card
      radius={12}
      line={isFine ? undefined : tone}
      lineWidth={isFine ? 1 : 2}
      testId={`license-${license.id}`}
      onTap={onTap}
    >
      <span className={styles.panel}>
        <span className={styles.top} data-wraps>
          <IconBox icon={<ShieldIcon />} tone={typeTone} fill={tint(typeTone)} />
          <span>
            <b>{LICENSE_TYPES[licenseType].label}</b>
            <span className={styles.soft}>{licenseNumber}</span>
          </span>
          <Tag label={statusText(license, now)} ink={tone} fill={tint(tone)} />
        </span>
        <span className={styles.pairs}>
          <span>
            <small>Issued</small>
            {shortDate(issueDate)}
          </span>
          <span style={{ color: tone }}>
            <small>Expires</small>
            {shortDate(expiryDate)}
          </span>
          <span>
            <small>Authority</small>
            {issuingAuthority ?? 'Unknown'}
          </span>
          <span>
            <small>Monthly Fee</small>
            {formatWholeRupees(monthlyFee)}
          </span>
        </span>
        {!isFine && (
          <span className={styles.strip} style={{ color: tone, backgroundColor: tint(tone) }}>
            <Icon width={20} height={20} aria-hidden="true" />
            {status === 'expired'
              ? 'License has expired. Please renew immediately.'
              : `License expires ${expiryText(license, now)}`}
          </span>
        )}
      </span>
    </Card>
  )
}
