import type { FunctionComponent, SVGProps } from 'react'
import { criticalCount, validationOf, warningCount } from '#classic/data/sales/sales/AIValidationResult.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CancelledIcon, CheckedShieldIcon, ClockIcon, SparkleIcon, WarningIcon } from '#kit/icons.ts'
import styles from './tones.module.css'
import type { ReviewTone } from './tones.tsx'

export type CheckedSale = Pick<DailySalesRecord, 'imageUrls' | 'validationStatus' | 'validationJson'>

export interface BadgeProps {
  sale: CheckedSale
  onTap: () => unknown
}

/** What the comparison with the photographed page has found, on the card of a sale. */
export default function AIValidationBadge({ sale, onTap }: BadgeProps) {
  if (sale.imageUrls.length === 0) return null
  const { label, tone, Icon, more } = badgeOf(sale)
  return (
    <Tap
      className={`${styles.tone} ${styles.wash} ${styles.pill}`}
      data-verdict={tone}
      data-reach
      haptic="medium"
      testId="ai-validation-badge"
      onTap={onTap}
    >
      <Icon width={14} height={14} aria-hidden="true" />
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

export function badgeOf(sale: CheckedSale): Badge & { readonly more: number } {
  const check = validationOf(sale)
  const [critical, warnings] = check ? [criticalCount(check), warningCount(check)] : [0, 0]
  const badge = look(sale.validationStatus, critical, warnings, check?.mismatchCount ?? 0)
  return { ...badge, more: critical > 0 ? Math.max(0, warnings) : 0 }
}

function look(status: string | undefined, critical: number, warnings: number, mismatches: number): Badge {
  switch (status) {
    case 'verified':
      return { label: 'AI Verified', tone: 'good', Icon: CheckedShieldIcon }
    case 'mismatches_found':
      if (critical > 0) return { label: `${critical} Critical`, tone: 'bad', Icon: CancelledIcon }
      return {
        label: warnings < 1 ? counted(mismatches, 'Issue') : counted(warnings, 'Warning'),
        tone: 'warn',
        Icon: WarningIcon,
      }
    case 'processing':
      return { label: 'AI Analyzing...', tone: 'info', Icon: SparkleIcon }
    case 'failed':
      return { label: 'Validation Failed', tone: 'bad', Icon: CancelledIcon }
    case 'pending':
      return { label: 'Pending', tone: 'plain', Icon: ClockIcon }
    default:
      return { label: 'AI Review', tone: 'info', Icon: SparkleIcon }
  }
}

const counted = (count: number, word: string) => `${count} ${word}${count >= 2 ? 's' : ''}`
