import {
  type AISummary,
  type AIValidationResult,
  hasIssues,
  type ItemInsight,
  type MissingItemGroup,
  validationOf,
} from '#classic/data/sales/sales/AIValidationResult.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { Button } from '#kit/controls/Button.tsx'
import {
  BulbIcon,
  CancelledIcon,
  CheckCircleIcon,
  CheckedSealIcon,
  CheckIcon,
  CloseIcon,
  PaperSearchedIcon,
  SparkleIcon,
  VisibleIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { ReceiptImages } from './ReceiptImages.tsx'
import styles from './report.module.css'
import type { ReportEnd } from './screens.ts'
import toned from './tones.module.css'
import { type ReviewTone, ToneIcon, toneOfSeverity } from './tones.tsx'

export interface ReportedSale {
  readonly sale: Pick<DailySalesRecord, 'recordDate' | 'status' | 'imageUrls' | 'validationJson'>
  readonly shopName?: string | undefined
  /** A newer check than the one that came with the sale. */
  readonly validation?: AIValidationResult | undefined
  /** Whether this person may decide about the sale. */
  readonly canAct?: boolean
}

type Props = ReportedSale & { may: readonly ReportEnd[] }

export default function AIValidationModal({ close, may, canAct, ...props }: ScreenProps<Props, ReportEnd>) {
  const { sale, shopName = 'Shop', validation = validationOf(sale) } = props
  const summary = validation?.aiSummary
  return (
    <>
      <SheetHead title="AI Validation Report">
        <span className={styles.soft}>
          {shopName} • {formatDate(sale.recordDate, 'MMM d, yyyy')}
        </span>
      </SheetHead>
      <div className={styles.report}>
        {summary ? <Summary summary={summary} /> : <NoSummary />}
        {summary && <Counters summary={summary} />}
        {validation && <Insights insights={validation.perItemInsights.filter(hasIssues)} />}
        {validation && <Missing groups={validation.missingItemsGrouped} />}
        {sale.imageUrls.length > 0 && <ReceiptImages photos={sale.imageUrls} />}
      </div>
      {canAct && sale.status === 'pending' && may.length > 0 && (
        <Decide may={may} action={summary?.recommendedAction} close={close} />
      )}
    </>
  )
}

const NoSummary = () => (
  <div className={styles.card}>
    <StateView
      icon={<SparkleIcon width={48} height={48} />}
      title="No AI Validation Available"
      text="AI validation requires receipt images"
    />
  </div>
)

const verdictOf = (accuracy: number): [verdict: string, tone: ReviewTone] =>
  accuracy >= 80 ? ['Good Match', 'good'] : accuracy >= 50 ? ['Needs Review', 'warn'] : ['Issues Found', 'bad']

const ADVICE = {
  approve: ['Approve This Entry', 'good', CheckedSealIcon],
  reject: ['Reject This Entry', 'bad', CancelledIcon],
  review: ['Review Before Approving', 'warn', VisibleIcon],
} as const
const adviceOf = (action: string) => ADVICE[action === 'approve' || action === 'reject' ? action : 'review']

function Summary({ summary }: { summary: AISummary }) {
  const [verdict, tone] = verdictOf(summary.overallAccuracy)
  const [headline, adviceTone, Icon] = adviceOf(summary.recommendedAction)
  return (
    <section className={styles.card}>
      <div className={`${toned.tone} ${styles.verdict}`} data-verdict={tone}>
        <p className={styles.ring}>
          <b>{Math.round(summary.overallAccuracy)}%</b>
          <span>Accuracy</span>
        </p>
        <div className={styles.words}>
          <span className={`${toned.wash} ${toned.pill}`}>
            <ToneIcon tone={tone} size={16} />
            {verdict}
          </span>
          {summary.recommendation && (
            <p className={styles.tip}>
              <BulbIcon width={18} height={18} aria-hidden="true" />
              {summary.recommendation}
            </p>
          )}
        </div>
      </div>
      <div className={`${toned.tone} ${toned.wash} ${styles.advice}`} data-verdict={adviceTone}>
        <Icon width={24} height={24} aria-hidden="true" />
        <span className={styles.words}>
          <small>AI Recommendation</small>
          <b>{headline}</b>
        </span>
        <small>{summary.confidenceLevel.toUpperCase()} confidence</small>
      </div>
    </section>
  )
}

function Counters({ summary }: { summary: AISummary }) {
  const counters = [
    ['Critical', summary.criticalCount, 'bad', CancelledIcon],
    ['Warnings', summary.warningCount, 'warn', WarningIcon],
    ['Matched', summary.matchedCount, 'good', CheckCircleIcon],
    ['Missing', summary.missingCount, 'plain', PaperSearchedIcon],
  ] as const
  return (
    <dl className={styles.counters}>
      {counters.map(([label, count, tone, Icon]) => (
        <div key={label} className={`${toned.tone} ${styles.counter}`} data-verdict={tone}>
          <dt>
            <Icon width={20} height={20} aria-hidden="true" />
            {label}
          </dt>
          <dd>{count}</dd>
        </div>
      ))}
    </dl>
  )
}

const MOST_SHOWN = 5

function Insights({ insights }: { insights: readonly ItemInsight[] }) {
  if (insights.length === 0) return null
  const hidden = insights.length - MOST_SHOWN
  return (
    <section className={styles.card}>
      <h3 className={`${toned.tone} ${styles.title}`} data-verdict="warn">
        <WarningIcon width={20} height={20} aria-hidden="true" />
        <span className={styles.words}>Items With Issues</span>
        <span className={`${toned.wash} ${toned.pill}`}>{insights.length}</span>
      </h3>
      {insights.slice(0, MOST_SHOWN).map((insight, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same product may stand there twice, and the list never changes
        <Insight key={at} insight={insight} />
      ))}
      {hidden > 0 && <p className={styles.rest}>+{hidden} more items</p>}
    </section>
  )
}

const Insight = ({ insight }: { insight: ItemInsight }) => (
  <div className={`${toned.tone} ${styles.item}`} data-verdict={toneOfSeverity(insight.status)}>
    <p className={styles.title}>
      <ToneIcon tone={toneOfSeverity(insight.status)} />
      <span className={styles.name}>{insight.productName}</span>
      <span className={styles.ink}>{Math.round(insight.matchConfidence)}%</span>
    </p>
    {insight.issues.map(({ severity, message, enteredValue, ocrValue }, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: two issues may say the same
      <p key={at} className={`${toned.tone} ${styles.issue}`} data-verdict={toneOfSeverity(severity)}>
        {message}
        {(enteredValue || ocrValue) && (
          <i>
            Entered: {enteredValue} → Receipt: {ocrValue}
          </i>
        )}
      </p>
    ))}
  </div>
)

const MOST_NAMED = 3

function Missing({ groups }: { groups: readonly MissingItemGroup[] }) {
  const total = groups.reduce((sum, { count }) => sum + count, 0)
  if (total === 0) return null
  return (
    <section className={`${toned.tone} ${styles.card}`} data-verdict="bad">
      <h3 className={styles.title}>
        <PaperSearchedIcon width={20} height={20} aria-hidden="true" />
        <span className={styles.words}>
          Missing Items
          <small className={styles.soft}>Found in receipt but not entered</small>
        </span>
        <span className={styles.count}>{total}</span>
      </h3>
      {groups.map(({ severity, count, items }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two groups may have one severity
        <details key={at} className={`${toned.tone} ${styles.group}`} data-verdict={toneOfSeverity(severity)}>
          <summary>
            <ToneIcon tone={toneOfSeverity(severity)} />
            {severity.toUpperCase()} ({count})
          </summary>
          {items.slice(0, MOST_NAMED).map(({ brand, size, ocrQuantity, ocrPrice }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may be missing twice
            <p key={at} className={styles.missing}>
              <span className={styles.words}>
                {brand}
                <small className={styles.soft}>
                  {size} • {ocrQuantity} qty
                </small>
              </span>
              <b className={styles.ink}>{formatRupees(ocrPrice)}</b>
            </p>
          ))}
        </details>
      ))}
    </section>
  )
}

interface DecideProps {
  may: readonly ReportEnd[]
  action: string | undefined
  close: (end: ReportEnd) => void
}

function Decide({ may, action, close }: DecideProps) {
  const isAdvised = action === 'approve'
  return (
    <div className={styles.decide}>
      {may.includes('reject') && (
        <Button
          label="Reject"
          icon={<CloseIcon aria-hidden="true" />}
          kind="outlined"
          danger
          look="older"
          haptic="medium"
          testId="ai-report-reject"
          onTap={() => close('reject')}
        />
      )}
      {may.includes('approve') && (
        <Button
          label={isAdvised ? 'Approve (Recommended)' : 'Approve'}
          icon={<CheckIcon aria-hidden="true" />}
          accent={isAdvised ? 'var(--green-deep)' : 'var(--indigo)'}
          look="older"
          haptic="medium"
          testId="ai-report-approve"
          onTap={() => close('approve')}
        />
      )}
    </div>
  )
}
