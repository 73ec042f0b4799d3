/*
 * Draws the cards of the sales history: a lone sheet gets a card of its own, several sheets of one
 * shop and day share one. Both kinds start with `Head`, the tap area that opens the details or the
 * list of the group, and end in a foot with the status. A lone sheet also gets a line about its
 * approval, rejection or resubmission. The figures of a group wait until `isWhole` says that no
 * sheet of that day is still to come.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { AIValidationBadge, openReceipts } from '#classic/features/sales/sale-review/screens.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import {
  countedOf,
  creatorNames,
  groupStatus,
  groupTallies,
  latestActivityAt,
  recordTallies,
  rowCount,
  salesTotal,
  shopNameOf,
  spentOf,
} from '#data/sales/periods/saleGroups.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { creatorOf } from '#data/sales/sales/sheetRules.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AppsIcon, CancelledIcon, CheckedSealIcon, NextIcon, OpenIcon, SyncIcon, UndoIcon } from '#kit/icons.ts'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { GroupSheet } from './GroupSheet.tsx'
import styles from './history.module.css'
import { showRecordDetails, showValidation } from './recordActions.tsx'
import { startRevert } from './revert/startRevert.tsx'
import { SaleStatus, Tallies } from './SaleStatus.tsx'
import { useTallyWords } from './useTallyWords.ts'

interface GroupProps {
  /** A shop's sheets of one day. */
  records: readonly DailySalesRecord[]
  /**
   * The day in words, handed on to the sheet that lists the group.
   */
  label: string
  /** Further sheets of that day may come with the next page. Their sum isn't known yet. */
  isWhole: boolean
}

/**
 * A lone record shows its own figures, so `label` and `isWhole` aren't needed there. An empty list
 * would end up in `GroupCard`, which reads the first record: callers must pass at least one.
 */
export const SaleCard = (group: GroupProps) =>
  group.records.length === 1 ? <RecordCard record={group.records[0]!} /> : <GroupCard {...group} />

/**
 * Two status words mean the same here. A lone card asks it of its record; in a group one such
 * sheet is enough for the mark.
 */
const isTakenBack = ({ status }: DailySalesRecord) => status === 'returned' || status === 'reverted'

interface HeadProps {
  testId: string
  title: string
  /**
   * Left out for a lone sheet and for a group that isn't complete.
   */
  count?: string
  /**
   * Undefined hides the amount, while 0 is a known sum and is shown.
   */
  amount: number | undefined
  /**
   * Parts that are false or empty are dropped before the rest is joined, so no dot stands beside a
   * gap: ["Asha", false, "9:30 PM"] gives "Asha · 9:30 PM".
   */
  about: readonly (string | false)[]
  tallies: readonly string[]
  isReverted: boolean
  onTap: () => unknown
}

/** The whole card opens the sale; its other controls lie above this one. */
const Head = ({ testId, title, count, amount, about, tallies, isReverted, onTap }: HeadProps) => {
  const t = useTexts(reportTexts)
  return (
    <Tap className={styles.head} testId={testId} onTap={onTap}>
      {isReverted && <span className={styles.reverted}>{t.reverted}</span>}
      <span className={styles.title}>
        <b>{title}</b>
        {count && <Tag label={count} />}
        {amount !== undefined && <strong>{formatRupees(amount)}</strong>}
      </span>
      <span className={styles.soft}>{about.filter(Boolean).join(' · ')}</span>
      {tallies.length > 0 && <Tallies of={tallies} />}
    </Tap>
  )
}

const RecordCard = observer(function RecordCard({ record }: { record: DailySalesRecord }) {
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const tallyWords = useTallyWords()
  const app = useApp()
  // The default steps in for undefined: a sheet without a time shows the present time of the
  // server clock.
  const { id, status, imageUrls, createdAt = app.get(ServerClock).now() } = record
  // Guards the thumbnail, which reads the first photo without asking, and the validation badge,
  // which also needs a sheet that is still pending.
  const isPhotographed = imageUrls.length > 0
  return (
    <article className={styles.card} data-testid={`history-sale-${id}`}>
      <Head
        testId={`history-open-${id}`}
        title={shopNameOf(record, common.shop)}
        amount={record.totalSales}
        about={[creatorOf(record), older.items(rowCount(record)), formatClock12h(createdAt)]}
        tallies={recordTallies(record, tallyWords)}
        isReverted={isTakenBack(record)}
        onTap={() => showRecordDetails(app, record)}
      />
      <div className={styles.foot}>
        <SaleStatus status={status} />
        {isPhotographed && status === 'pending' && (
          <AIValidationBadge sale={record} onTap={() => showValidation(app, record)} />
        )}
        <span className={styles.end}>
          {isPhotographed && <Thumb photos={imageUrls} testId={`history-photos-${id}`} />}
          <NextIcon width={22} />
        </span>
      </div>
      <StatusLine record={record} />
    </article>
  )
})

/**
 * Shows the first photo and opens all of them. Their number appears from two on. Needs at least
 * one photo.
 */
function Thumb({ photos, testId }: { photos: readonly string[]; testId: string }) {
  const t = useTexts(reportTexts)
  const app = useApp()
  return (
    <Tap
      className={styles.thumb}
      aria-label={t.photos}
      testId={testId}
      onTap={() => openReceipts(app, photos, t.photos)}
    >
      <AuthNetworkImage url={photos[0]!} width={44} height={44} fit="cover" decodeWidth={132} />
      {photos.length > 1 && <span className={styles.photoCount}>{photos.length}</span>}
    </Tap>
  )
}

/**
 * The latest word on a lone sheet. The status is asked before the resubmissions, so a sheet that
 * was sent again twice and then approved tells of its approval alone. Any other sheet that was
 * never resubmitted gets no line.
 */
const StatusLine = observer(function StatusLine({ record }: { record: DailySalesRecord }) {
  const t = useTexts(reportTexts)
  const app = useApp()
  const now = useNow()
  const { age } = useDates()
  const { status, approvedByName, approvedAt, rejectedByName, rejectionReason, resubmitCount } = record
  if (status === 'approved') {
    // Either part may be missing: with both known the line reads as name and age, with one of them
    // as that one.
    const said = [approvedByName && t.approvedBy(approvedByName), approvedAt && age(approvedAt, 'long', { now })]
    const mayRevert = app.get(AuthProvider).may('revertSales')
    // Whoever may revert gets the line even without a name or a time, because it carries the
    // button.
    if (!mayRevert && !said.some(Boolean)) return null
    return (
      <Line icon={<CheckedSealIcon />} tone="var(--green-deep)" text={said.filter(Boolean).join(' · ')}>
        {mayRevert && (
          <Tap
            className={styles.revert}
            data-reach
            testId={`history-revert-${record.id}`}
            onTap={() => startRevert(app, record)}
          >
            <UndoIcon width={16} />
            {t.revert}
          </Tap>
        )}
      </Line>
    )
  }
  if (status === 'rejected') {
    // The first part is there with or without a name, so a rejected sheet has a text in any case.
    // The reason follows in quotes if one was given.
    const said = [rejectedByName ? t.sentBackBy(rejectedByName) : t.sentBack, rejectionReason && `"${rejectionReason}"`]
    return <Line icon={<CancelledIcon />} tone="var(--red-deep)" text={said.filter(Boolean).join(' · ')} />
  }
  if (resubmitCount < 1) return null
  // A known name wins over the number of times.
  const again = record.resubmittedByName ? t.resubmittedBy(record.resubmittedByName) : t.resubmitted(resubmitCount)
  return <Line icon={<SyncIcon />} tone="var(--amber-deep)" text={again} />
})

interface LineProps {
  icon: ReactNode
  tone: string
  text: string
  children?: ReactNode
}

/**
 * The icon is hidden from screen readers, as the text beside it says what happened. Children, such
 * as the button to revert, follow the text and inherit its tone unless they set their own.
 */
const Line = ({ icon, tone, text, children }: LineProps) => (
  <div className={styles.status} style={{ color: tone }}>
    <span aria-hidden="true">{icon}</span>
    <p>{text}</p>
    {children}
  </div>
)

function GroupCard({ records, label, isWhole }: GroupProps) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const tallyWords = useTallyWords()
  const latest = latestActivityAt(records, useApp().get(ServerClock).now())
  // The numbers of sales and items are taken from these, whereas `salesTotal` and `spentOf` get
  // the full list and choose for themselves.
  const counted = countedOf(records)
  const items = counted.reduce((sum, record) => sum + rowCount(record), 0)
  const spent = spentOf(records)
  // The open sheet keeps the records of this tap: the closure holds them, and a later reload of
  // the list doesn't reach it.
  const openGroup = () =>
    showSheet((close) => <GroupSheet records={records} label={label} isWhole={isWhole} close={() => close()} />, {
      heights: [0.4, 0.6, 0.9],
      start: 1,
      maxHeight: 0.9,
    })
  // Number of sales, amount, items and spendings all hang on `isWhole`. With 3 sheets here and a
  // fourth on the next page, each of them could be wrong, so the card shows shop, creators, time
  // and tallies until then.
  return (
    <article className={styles.card} data-testid="history-group">
      <Head
        testId={`history-group-${records[0]!.id}`}
        title={shopNameOf(records[0]!, common.shop)}
        {...(isWhole && { count: t.sales(counted.length) })}
        amount={isWhole ? salesTotal(records) : undefined}
        about={[creatorNames(records).join(', '), isWhole && older.items(items), formatClock12h(latest)]}
        tallies={groupTallies(records, tallyWords)}
        isReverted={records.some(isTakenBack)}
        onTap={openGroup}
      />
      <div className={styles.foot}>
        <GroupStatus records={records} />
        {isWhole && spent > 0 && <span className={styles.spent}>{t.spent(formatRupees(spent))}</span>}
        <span className={styles.end}>
          <OpenIcon width={22} />
        </span>
      </div>
    </article>
  )
}

function GroupStatus({ records }: Pick<GroupProps, 'records'>) {
  const t = useTexts(reportTexts)
  // One status throughout is shown as for a single sheet. Otherwise the pending ones matter most:
  // two pending and one approved give the count 2, one approved and one rejected give the word for
  // mixed.
  if (new Set(records.map(({ status }) => status)).size === 1) return <SaleStatus status={groupStatus(records)} />
  const waiting = records.filter(({ status }) => status === 'pending').length
  return (
    <Tag
      icon={<AppsIcon />}
      ink="var(--orange-deep)"
      fill="var(--orange-wash)"
      label={waiting > 0 ? t.pendingCount(waiting) : t.mixed}
    />
  )
}
