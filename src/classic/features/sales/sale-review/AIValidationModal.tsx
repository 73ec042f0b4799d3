/*
 * Shows what the automatic check found in one day's sale, and closes with the decision of the
 * person reading it. The check's result is either handed in or read out of the sale. Its summary
 * feeds the accuracy card and the counters, its item list the rows with issues, and its groups the
 * missing goods. Without a summary, a card says why there is no report. No decision is saved here:
 * the buttons at the foot only close the sheet with 'approve' or 'reject'.
 */
import { formatRupees } from '#core/money/rupees.ts'
import {
  type AISummary,
  type AIValidationResult,
  hasIssues,
  type ItemInsight,
  type MissingItemGroup,
  validationOf,
} from '#data/sales/sale-entry/AIValidationResult.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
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
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ReceiptImages } from './ReceiptImages.tsx'
import styles from './report.module.css'
import type { ReportEnd } from './screens.ts'
import { saleReviewTexts } from './texts/index.ts'
import toned from './tones.module.css'
import { ToneIcon, toneOfSeverity } from './tones.tsx'

/**
 * What the opener hands over. Only four fields of the sale are asked for, so a caller needs no
 * full record.
 */
export interface ReportedSale {
  readonly sale: Pick<DailySalesRecord, 'recordDate' | 'status' | 'imageUrls' | 'validationJson'>
  readonly shopName?: string | undefined
  /** A newer check than the one that came with the sale. */
  readonly validation?: AIValidationResult | undefined
  /** Why there is none, when there may be one. */
  readonly failed?: string | undefined
  /** Whether this person may decide about the sale. */
  readonly canAct?: boolean
}

/**
 * `may` lists the ends this sheet may offer. It narrows the choice on top of `canAct`: with an
 * empty list no buttons are drawn, whoever is looking.
 */
type Props = ReportedSale & { may: readonly ReportEnd[] }

/**
 * The report's parts are independent of each other, and each is left out when it has nothing to
 * show. The buttons need three things at once: `canAct` is true, the sale is still 'pending', and
 * `may` names at least one end. As `canAct` is optional, a caller that leaves it out gets a report
 * that can only be read.
 */
export default function AIValidationModal({ close, may, canAct, ...props }: ScreenProps<Props, ReportEnd>) {
  const t = useTexts(saleReviewTexts)
  const { shop } = useTexts(commonTexts)
  const { date } = useDates()
  // Defaults step in only for undefined. A check that was handed in therefore wins, and the one
  // stored with the sale is read only when there is none.
  const { sale, shopName = shop, validation = validationOf(sale), failed } = props
  // Undefined whenever there is no validation at all. The insights and the missing goods test
  // `validation` itself, so they don't wait for a summary.
  const summary = validation?.aiSummary
  return (
    <>
      <SheetHead title={t.report}>
        <span className={styles.soft}>
          {shopName} • {date(sale.recordDate, 'MMM d, yyyy')}
        </span>
      </SheetHead>
      <div className={shared.stack16}>
        {summary ? <Summary summary={summary} /> : <NoSummary hasPhotos={sale.imageUrls.length > 0} failed={failed} />}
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

/**
 * Stands where the accuracy card would be. The reason for a failure takes the place of the general
 * title, and the hint that photos are needed appears only when the sale has none.
 */
function NoSummary({ hasPhotos, failed }: { hasPhotos: boolean; failed: string | undefined }) {
  const { noReport, photosNeeded } = useTexts(saleReviewTexts)
  return (
    <div className={styles.card}>
      <StateView icon={<SparkleIcon width={48} />} title={failed ?? noReport} text={!hasPhotos && photosNeeded} />
    </div>
  )
}

/**
 * Gives the key of a text and a tone for a percentage from 0 to 100. Both bounds belong to the
 * better verdict: 80 is a good match, 50 still needs review, 49 means issues found. The figure is
 * judged before rounding, so 79.6 needs review although the ring shows 80%.
 */
const accuracyVerdict = (accuracy: number) =>
  accuracy >= 80
    ? (['goodMatch', 'good'] as const)
    : accuracy >= 50
      ? (['needsReview', 'warn'] as const)
      : (['issuesFound', 'bad'] as const)

/**
 * For each advice the key of its text, its tone and its icon. `as const` keeps the keys as literal
 * types, so that `t[headline]` is checked against the texts.
 */
const ADVICE = {
  approve: ['adviceApprove', 'good', CheckedSealIcon],
  reject: ['adviceReject', 'bad', CancelledIcon],
  review: ['adviceReview', 'warn', VisibleIcon],
} as const
/**
 * Keys are in lower case, so a level has to be lowered before it is looked up. An unknown level
 * gives undefined, which the summary card handles.
 */
const CONFIDENCE = new Map([
  ['high', 'highConfidence'],
  ['medium', 'mediumConfidence'],
  ['low', 'lowConfidence'],
] as const)

/**
 * Whatever isn't exactly 'approve' or 'reject' becomes 'review', so an unexpected word never reads
 * as a clear advice. Case counts: 'Approve' also ends up as 'review'.
 */
const adviceOf = (action: string) => ADVICE[action === 'approve' || action === 'reject' ? action : 'review']

/**
 * Two judgements stand in this card, each with its own tone: the verdict follows from the accuracy
 * figure, the advice from the recommended action. They can differ, for example 85% with the advice
 * to reject shows a good tone above a bad one.
 */
function Summary({ summary }: { summary: AISummary }) {
  const t = useTexts(saleReviewTexts)
  const [verdict, tone] = accuracyVerdict(summary.overallAccuracy)
  const [headline, adviceTone, Icon] = adviceOf(summary.recommendedAction)
  // The cast only satisfies the key type of the map; at run time any string may come. A level that
  // isn't in the map is shown below just as it was received.
  const confidence = CONFIDENCE.get(summary.confidenceLevel.toLowerCase() as 'low')
  return (
    <section className={styles.card}>
      <div className={`${toned.tone} ${styles.verdict}`} data-verdict={tone}>
        <p className={styles.ring}>
          <b>{Math.round(summary.overallAccuracy)}%</b>
          <span>{t.accuracy}</span>
        </p>
        <div className={styles.words}>
          <span className={`${toned.wash} ${toned.pill}`}>
            <ToneIcon tone={tone} size={16} />
            {t[verdict]}
          </span>
          {summary.recommendation && (
            <p className={styles.tip}>
              <BulbIcon width={18} />
              {summary.recommendation}
            </p>
          )}
        </div>
      </div>
      <div className={`${toned.tone} ${toned.wash} ${styles.advice}`} data-verdict={adviceTone}>
        <Icon width={24} />
        <span className={styles.words}>
          <small>{t.aiRecommends}</small>
          <b>{t[headline]}</b>
        </span>
        <small>{confidence ? t[confidence] : summary.confidenceLevel}</small>
      </div>
    </section>
  )
}

/**
 * Shows the counts as the summary states them. They aren't worked out from the insights or groups
 * below, so the numbers there don't have to agree.
 */
function Counters({ summary }: { summary: AISummary }) {
  const t = useTexts(saleReviewTexts)
  // The order here is the order on the screen. The label is also the React key, so the four texts
  // must differ from each other in every language.
  const counters = [
    [t.critical, summary.criticalCount, 'bad', CancelledIcon],
    [t.warningsColumn, summary.warningCount, 'warn', WarningIcon],
    [t.matched, summary.matchedCount, 'good', CheckCircleIcon],
    [t.missing, summary.missingCount, 'plain', PaperSearchedIcon],
  ] as const
  return (
    <dl className={styles.counters}>
      {counters.map(([label, count, tone, Icon]) => (
        <div key={label} className={`${toned.tone} ${styles.counter}`} data-verdict={tone}>
          <dt>
            <Icon width={20} />
            {label}
          </dt>
          <dd>{count}</dd>
        </div>
      ))}
    </dl>
  )
}

/**
 * So many products with issues are listed; the rest are only counted.
 */
const MOST_SHOWN = 5

/**
 * Expects a list that holds only products with issues: the caller filters it, and the number in
 * the heading is simply its length.
 */
function Insights({ insights }: { insights: readonly ItemInsight[] }) {
  const t = useTexts(saleReviewTexts)
  if (insights.length === 0) return null
  // Zero or negative when everything fits: 3 insights give -2 and no closing line, while 8 give 3,
  // with five listed above it.
  const hidden = insights.length - MOST_SHOWN
  return (
    <section className={styles.card}>
      <h3 className={`${toned.tone} ${styles.title}`} data-verdict="warn">
        <WarningIcon width={20} />
        <span className={styles.words}>{t.itemsWithIssues}</span>
        <span className={`${toned.wash} ${toned.pill}`}>{insights.length}</span>
      </h3>
      {insights.slice(0, MOST_SHOWN).map((insight, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same product may stand there twice, and the list never changes
        <Insight key={at} insight={insight} />
      ))}
      {hidden > 0 && <p className={styles.rest}>{t.moreItems(hidden)}</p>}
    </section>
  )
}

/**
 * The frame takes its tone from the status of the product, each issue from its own severity, so a
 * mild issue can stand within a severe product. When only one of the entered and the read value is
 * there, a dash fills the other's place; when both are empty, the comparison is left out.
 */
function Insight({ insight }: { insight: ItemInsight }) {
  const t = useTexts(saleReviewTexts)
  return (
    <div className={`${toned.tone} ${styles.item}`} data-verdict={toneOfSeverity(insight.status)}>
      <p className={styles.title}>
        <ToneIcon tone={toneOfSeverity(insight.status)} />
        <span className={styles.name} data-lines="1">
          {insight.productName || t.unknownProduct}
        </span>
        <span className={styles.ink}>{Math.round(insight.matchConfidence)}%</span>
      </p>
      {insight.issues.map(({ severity, message, enteredValue, ocrValue }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two issues may say the same
        <p key={at} className={`${toned.tone} ${styles.issue}`} data-verdict={toneOfSeverity(severity)}>
          {message}
          {(enteredValue || ocrValue) && <i>{t.enteredAndRead(enteredValue || '—', ocrValue || '—')}</i>}
        </p>
      ))}
    </div>
  )
}

/**
 * So many goods are named in each opened group. The group's heading still gives its full count.
 */
const MOST_NAMED = 3

/**
 * Each group is a native `details` element, so the browser keeps whether it is open and no state
 * is needed here.
 */
function Missing({ groups }: { groups: readonly MissingItemGroup[] }) {
  const t = useTexts(saleReviewTexts)
  // Adds up the stated counts, not the lengths of the item lists: groups of 2 and 3 give 5. No
  // groups, or only groups that count 0, give 0 and hide the card.
  const total = groups.reduce((sum, { count }) => sum + count, 0)
  if (total === 0) return null
  return (
    <section className={`${toned.tone} ${styles.card}`} data-verdict="bad">
      <h3 className={styles.title}>
        <PaperSearchedIcon width={20} />
        <span className={styles.words}>
          {t.missingItems}
          <small className={styles.soft}>{t.missingExplained}</small>
        </span>
        <span className={styles.count}>{total}</span>
      </h3>
      {groups.map(({ severity, count, items }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two groups may have one severity
        <details key={at} className={`${toned.tone} ${styles.group}`} data-verdict={toneOfSeverity(severity)}>
          <summary>
            <ToneIcon tone={toneOfSeverity(severity)} />
            {groupName(t, severity, count)}
          </summary>
          {items.slice(0, MOST_NAMED).map(({ brand, size, ocrQuantity, ocrPrice }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may be missing twice
            <p key={at} className={styles.missing}>
              <span className={styles.words}>
                {brand}
                <small className={styles.soft}>{t.bottlesOf(size, ocrQuantity)}</small>
              </span>
              <b className={styles.ink}>{formatRupees(ocrPrice)}</b>
            </p>
          ))}
        </details>
      ))}
    </section>
  )
}

/**
 * Critical and warning groups have texts of their own. Another severity is shown in capitals with
 * its count, so 'info' with 2 becomes 'INFO (2)'.
 */
function groupName(t: TextsOf<typeof saleReviewTexts>, severity: string, count: number): string {
  const name = severity.toLowerCase()
  if (name === 'critical') return t.criticalGroup(count)
  return name === 'warning' ? t.warningGroup(count) : `${severity.toUpperCase()} (${count})`
}

/**
 * `action` is undefined when the report has no summary; the buttons are then drawn without any
 * advice.
 */
interface DecideProps {
  may: readonly ReportEnd[]
  action: string | undefined
  close: (end: ReportEnd) => void
}

/**
 * Draws only the ends named in `may`, with reject first whatever the order of that list.
 */
function Decide({ may, action, close }: DecideProps) {
  const t = useTexts(saleReviewTexts)
  const { approve, reject } = useTexts(olderTexts)
  // Changes the label and colour of the approve button, never what it returns. Only the exact word
  // 'approve' counts, as in `adviceOf`.
  const isAdvised = action === 'approve'
  return (
    <div className={styles.decide}>
      {may.includes('reject') && (
        <CustomButton
          label={reject}
          icon={<CloseIcon />}
          kind="outlined"
          danger
          haptic="medium"
          testId="ai-report-reject"
          onTap={() => close('reject')}
        />
      )}
      {may.includes('approve') && (
        <CustomButton
          label={isAdvised ? t.approveAdvised : approve}
          icon={<CheckIcon />}
          accent={isAdvised ? 'var(--green-deep)' : 'var(--indigo)'}
          haptic="medium"
          testId="ai-report-approve"
          onTap={() => close('approve')}
        />
      )}
    </div>
  )
}
