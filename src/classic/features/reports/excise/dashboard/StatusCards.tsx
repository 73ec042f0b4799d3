/*
 * Draws the dashboard's cards, each a tappable or plain tile with one large figure, a label and
 * optional extras. The exported cards turn counts into text and choose colours, while Tile alone
 * knows the layout, so a change of look belongs there. Nothing here loads or keeps data: counts
 * come in as props, and an undefined one is shown as a dash, so that a failed load is not mistaken
 * for zero.
 */
import type { ReactNode } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { formatWholeRupees } from '#core/money/rupees.ts'
import type { SecurityCodeStats } from '#data/stock/excise/SecurityCode.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import {
  CheckCircleIcon,
  CheckedShieldIcon,
  DocumentIcon,
  ForwardIcon,
  QrIcon,
  RupeeIcon,
  UploadFileIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { FEE_PER_BOTTLE, figure, TONES, tint } from '../exciseFigures.ts'
import { excisePageTexts } from '../texts/index.ts'

interface TileProps {
  icon: ReactNode
  /**
   * A CSS colour, since tint writes it into a color-mix() for the ground of the icon.
   */
  tone: string
  value: string
  label: string
  /** In its upper corner. */
  corner?: ReactNode
  /**
   * May be false as well as undefined: the callers pass "count > 0 && ...", and then no line is
   * drawn.
   */
  note?: ReactNode
  testId: string
  onTap?: () => unknown
}

/** One figure of the dashboard; a tap leads to what it counts. */
const Tile = ({ icon, tone, value, label, corner, note, testId, onTap }: TileProps) => (
  <Card shadow radius={12} testId={testId} onTap={onTap}>
    <span className={styles.tile}>
      <span className={styles.top}>
        <IconBox icon={icon} tone={tone} fill={tint(tone)} />
        <span />
        {corner}
      </span>
      <span>
        <b>{value}</b>
        <small>{label}</small>
        {note && <small style={{ color: 'inherit' }}>{note}</small>}
      </span>
    </span>
  </Card>
)

/**
 * The tone is set on the span here, because Tile lets its note inherit the colour around it.
 */
const Note = ({ icon, text, tone }: { icon: ReactNode; text: string; tone: string }) => (
  <span className={styles.note} style={{ color: tone }}>
    {icon} {text}
  </span>
)

interface StatusProps {
  onTap: () => unknown
}

/**
 * The big figure may be a dash while expiringSoon is still a number. Comparing with "> 0" yields
 * false for none, which React leaves out; the bare count would put a "0" in the corner.
 */
export const LicenseStatusCard = ({
  active,
  expiringSoon,
  onTap,
}: StatusProps & { active: number | undefined; expiringSoon: number }) => {
  const t = useTexts(excisePageTexts)
  return (
    <Tile
      icon={<CheckedShieldIcon />}
      tone={TONES.blue}
      value={figure(active)}
      label={t.activeLicenses}
      corner={expiringSoon > 0 && <Tag label={String(expiringSoon)} ink={TONES.orange} fill={tint(TONES.orange)} />}
      note={
        expiringSoon > 0 && <Note icon={<WarningIcon />} text={t.expiringSoonCount(expiringSoon)} tone={TONES.orange} />
      }
      testId="excise-licenses-card"
      onTap={onTap}
    />
  )
}

/**
 * Counts what was uploaded, with what is still pending in the corner and again in words below.
 * With 0 pending, both go away.
 */
export const ReportStatusCard = ({
  pending,
  uploaded,
  onTap,
}: StatusProps & { pending: number; uploaded: number | undefined }) => {
  const t = useTexts(excisePageTexts)
  return (
    <Tile
      icon={<DocumentIcon />}
      tone={TONES.teal}
      value={figure(uploaded)}
      label={t.uploadedReports}
      corner={pending > 0 && <Tag label={String(pending)} ink={TONES.blue} fill={tint(TONES.blue)} />}
      note={pending > 0 && <Note icon={<UploadFileIcon />} text={t.pendingUploadCount(pending)} tone={TONES.blue} />}
      testId="excise-reports-card"
      onTap={onTap}
    />
  )
}

/**
 * Takes loaded stats and not undefined, so the caller has to wait for them. The two notes are bare
 * numbers, told apart by their icons, which is why those carry a label for screen readers.
 */
export const SecurityCodeStatsCard = ({ stats, onTap }: StatusProps & { stats: SecurityCodeStats }) => {
  const t = useTexts(excisePageTexts)
  return (
    <Tile
      icon={<QrIcon />}
      tone={TONES.purple}
      value={String(stats.inStock)}
      label={t.codes}
      corner={<ForwardIcon width={16} />}
      note={
        <>
          <Note icon={<CheckCircleIcon aria-label={t.sold} />} text={String(stats.sold)} tone={TONES.green} />
          <Note icon={<WarningIcon aria-label={t.damaged} />} text={String(stats.damaged)} tone={TONES.orange} />
        </>
      }
      testId="excise-codes-card"
      onTap={onTap}
    />
  )
}

/**
 * The fee is worked out here from the bottles sold: 1,234 at 50 rupees each give ₹61,700. An
 * undefined count must be caught before multiplying, or NaN would be formatted. There is no onTap,
 * as this tile leads nowhere.
 */
export const ConsiderationFeeCard = ({ sold }: { sold: number | undefined }) => {
  const t = useTexts(excisePageTexts)
  return (
    <Tile
      icon={<RupeeIcon />}
      tone={TONES.green}
      value={sold === undefined ? '—' : formatWholeRupees(sold * FEE_PER_BOTTLE)}
      label={t.considerationFees}
      note={t.feeReckoned(figure(sold), formatWholeRupees(FEE_PER_BOTTLE))}
      testId="excise-fees-card"
    />
  )
}
