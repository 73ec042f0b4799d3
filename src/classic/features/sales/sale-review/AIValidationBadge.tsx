/*
 * Turns the state of a sale's photo check into a small badge that can be tapped. The component
 * takes the texts of the current language and hands them with the sale to badgeOf. That counts the
 * findings and lets look choose label, tone and icon from the status. A sale without photos gets
 * no badge.
 */
import type { FunctionComponent, SVGProps } from 'react'
import { criticalCount, validationOf, warningCount } from '#data/sales/sale-entry/AIValidationResult.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CancelledIcon, CheckedShieldIcon, ClockIcon, SparkleIcon, WarningIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { LanguageTexts } from '#l10n/LanguageTexts.ts'
import { useApp } from '#l10n/useApp.ts'
import { saleReviewTexts } from './texts/index.ts'
import styles from './tones.module.css'
import type { ReviewTone } from './tones.tsx'

/**
 * Just the fields the badge reads, so a caller needs no full sales record.
 */
type CheckedSale = Pick<DailySalesRecord, 'imageUrls' | 'validationStatus' | 'validationJson'>

export interface BadgeProps {
  sale: CheckedSale
  onTap: () => unknown
}

/** What the comparison with the photographed page has found, on the card of a sale. */
export default function AIValidationBadge({ sale, onTap }: BadgeProps) {
  const { texts } = useApp().get(Bhasha)
  // Returns only after the hook above, because hooks must run in the same order on every render.
  if (sale.imageUrls.length === 0) return null
  const { label, tone, Icon, more } = badgeOf(texts, sale)
  return (
    <Tap
      className={`${styles.tone} ${styles.wash} ${styles.pill}`}
      data-verdict={tone}
      data-reach
      haptic="medium"
      testId="ai-validation-badge"
      onTap={onTap}
    >
      <Icon width={14} />
      {label}
      {more > 0 && (
        <span className={`${styles.tone} ${styles.more}`} data-verdict="warn">
          +{more}
        </span>
      )}
    </Tap>
  )
}

interface Badge {
  readonly label: string
  readonly tone: ReviewTone
  readonly Icon: FunctionComponent<SVGProps<SVGSVGElement>>
}

/**
 * Takes the texts as an argument and uses no hook, so it can be called outside a component too. A
 * sale with no check result counts as zero findings, and its label then rests on the status.
 */
export function badgeOf(texts: LanguageTexts, sale: CheckedSale): Badge & { readonly more: number } {
  const check = validationOf(sale)
  const [critical, warnings] = check ? [criticalCount(check), warningCount(check)] : [0, 0]
  const badge = look(texts, sale.validationStatus, critical, warnings, check?.mismatchCount ?? 0)
  // Warnings get their own number only beside critical findings. With 2 critical and 3 warnings
  // under mismatches_found, the label names the 2 and "+3" follows; with no critical ones the
  // label itself names the 3 and nothing is added.
  return { ...badge, more: critical > 0 ? Math.max(0, warnings) : 0 }
}

function look(
  texts: LanguageTexts,
  status: string | undefined,
  critical: number,
  warnings: number,
  mismatches: number,
): Badge {
  const t = texts.of(saleReviewTexts)
  switch (status) {
    case 'verified':
      return { label: t.verified, tone: 'good', Icon: CheckedShieldIcon }
    case 'mismatches_found':
      // Critical findings go first, so warnings never hide them behind the milder tone.
      if (critical > 0) return { label: t.criticalCount(critical), tone: 'bad', Icon: CancelledIcon }
      // With neither critical findings nor warnings, the label falls back to the plain number of
      // mismatches: 0, 0 and 4 read as 4 issues.
      return {
        label: warnings < 1 ? t.issues(mismatches) : t.warnings(warnings),
        tone: 'warn',
        Icon: WarningIcon,
      }
    case 'processing':
      return { label: t.analysing, tone: 'info', Icon: SparkleIcon }
    case 'failed':
      return { label: t.checkFailed, tone: 'bad', Icon: CancelledIcon }
    case 'pending':
      return { label: t.checkPending, tone: 'plain', Icon: ClockIcon }
    // Catches a missing status as well as any value not named above, so a sale with photos still
    // has a badge to tap.
    default:
      return { label: t.aiReview, tone: 'info', Icon: SparkleIcon }
  }
}
