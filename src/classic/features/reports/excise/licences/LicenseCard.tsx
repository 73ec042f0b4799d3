/*
 * Draws one licence of the list as a card that can be tapped. Its status at the given moment
 * decides the border, the tag, the colour of the expiry date and the warning strip, while the type
 * of licence colours only the shield.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { daysUntilExpiry, type ExciseLicense, licenseStatus, statusText } from '#data/stock/excise/ExciseLicense.ts'
import { exciseTexts } from '#data/stock/excise/texts/index.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { ErrorMarkIcon, ShieldIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { STATUS_TONES, TYPE_TONES, tint } from '../exciseFigures.ts'
import { excisePageTexts } from '../texts/index.ts'

interface Props {
  license: ExciseLicense
  /**
   * Handed in and not read from a clock here, so that status, tag and days left are all reckoned
   * from one moment, and cards given the same value agree with each other.
   */
  now: Date
  onTap: () => unknown
}

export function LicenseCard({ license, now, onTap }: Props) {
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  const { licenseType, licenseNumber, issueDate, expiryDate, issuingAuthority, monthlyFee } = license
  const words = useTexts(exciseTexts)
  // Derived on each render and not stored, so a card changes from active to expiring to expired
  // merely by being drawn with a later time.
  const status = licenseStatus(license, now)
  // Two separate scales: an expired fl17 licence has a green shield on a card with a red border.
  const [tone, typeTone] = [STATUS_TONES[status], TYPE_TONES[licenseType]]
  // An active licence gets the card's own thin border and no strip; either other status gets a
  // border of width 2 in its tone.
  const isFine = status === 'active'
  // An active licence gets the warning icon here too, but it is never seen, as the strip that
  // holds it is left out.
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
            <b>{words[licenseType]}</b>
            <span className={shared.soft13}>{licenseNumber}</span>
          </span>
          <Tag label={statusText(words, license, now)} ink={tone} fill={tint(tone)} />
        </span>
        <span className={styles.pairs}>
          <span>
            <small>{t.issued}</small>
            {formatPaperDay(issueDate)}
          </span>
          <span style={{ color: tone }}>
            <small>{t.expires}</small>
            {formatPaperDay(expiryDate)}
          </span>
          <span>
            <small>{t.authority}</small>
            {issuingAuthority ?? older.unknown}
          </span>
          <span>
            <small>{t.monthlyFee}</small>
            {formatWholeRupees(monthlyFee)}
          </span>
        </span>
        {!isFine && (
          <span className={styles.strip} style={{ color: tone, backgroundColor: tint(tone) }}>
            <Icon width={20} />
            {status === 'expired' ? t.hasExpired : t.expiresIn(daysUntilExpiry(license, now))}
          </span>
        )}
      </span>
    </Card>
  )
}
