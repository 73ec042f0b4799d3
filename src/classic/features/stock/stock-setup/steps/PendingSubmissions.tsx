/*
 * Lists the stock submissions that still wait for a manager as cards, and opens a sheet with the
 * details of a card when it is tapped. One clock value from the component goes to both the cards
 * and the sheet, so the ages they show agree. Title and age come from the same two functions in
 * both places. Those functions take the app and ask Bhasha for texts, because hooks work only
 * while a component renders.
 */
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import type { StockSetupRecord } from '#data/stock/stock-setup/StockSetupRecord.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { ClockIcon, HourglassIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { stockSetupTexts } from '../texts/index.ts'
import styles from './steps.module.css'

/**
 * Joins category and size range with a dot. A record without a category takes the general word for
 * stock, and an empty range name is dropped, so "Rum" with no range stays "Rum" without a trailing
 * separator.
 */
const titleOf = (app: App, { categoryName, size }: StockSetupRecord) => {
  const common = app.get(Bhasha).of(commonTexts)
  return [categoryName || common.stock, rangeName(app.get(Bhasha).of(sizeRangeTexts), size)].filter(Boolean).join(' · ')
}
/**
 * The age is put inside a longer sentence, hence the just-now wording made for that place. A
 * record without createdAt gives an empty string.
 */
const ageOf = (app: App, { createdAt }: StockSetupRecord, now: Date) => {
  const older = app.get(Bhasha).of(olderTexts)
  const dates = datesOf(app)
  return createdAt ? dates.age(createdAt, 'short', { now, justNow: older.justNowWithinSentence, older: 'weeks' }) : ''
}

interface Props {
  records: readonly StockSetupRecord[]
  /** The records of this size stand out. */
  highlightSize?: string
}

/** What was sent before, and waits for a manager. */
export function PendingSubmissions({ records, highlightSize }: Props) {
  const app = useApp()
  const t = useTexts(stockSetupTexts)
  const older = useTexts(olderTexts)
  const now = useNow()
  // An empty list draws nothing, not even the heading. The check stands below the hooks, since
  // React needs them called in the same order on every render.
  if (records.length === 0) return null
  return (
    <section className={styles.pending} data-testid="ai-stock-pending">
      <h2>
        <HourglassIcon width={18} />
        {t.pendingSubmissions(records.length)}
      </h2>
      <ul data-many={records.length > 1 || undefined}>
        {records.map((record) => {
          const { id, totalItems, totalQuantity, totalValue, createdByName, size } = record
          // A value of 0 or less is left out together with its separator, so the line then ends
          // after the bottle count.
          const value = totalValue > 0 ? ` · ${formatWholeRupees(totalValue)}` : ''
          return (
            <li key={id}>
              <Card
                look="older"
                pad={12}
                line={highlightSize && size === highlightSize ? 'var(--orange)' : undefined}
                testId="ai-stock-pending-record"
                onTap={() => showDetails(app, record, now)}
              >
                <Row
                  inCard
                  chevron
                  title={titleOf(app, record)}
                  side={<Tag tone="warn" icon={<ClockIcon />} label={older.pending} />}
                  sub={[
                    `${older.items(totalItems)} · ${t.bottleCount(totalQuantity)}${value}`,
                    t.submittedByAwaiting(ageOf(app, record, now), createdByName || t.you),
                  ]}
                />
              </Card>
            </li>
          )
        })}
      </ul>
    </section>
  )
}

/**
 * Runs on a tap, when no component is rendering, so it reads its texts through Bhasha instead of
 * useTexts.
 */
const showDetails = (app: App, record: StockSetupRecord, now: Date) => {
  const t = app.get(Bhasha).of(stockSetupTexts)
  const older = app.get(Bhasha).of(olderTexts)
  return showSheet((close) => {
    // A record without a sender's name gets a sentence that mentions no sender, where the card
    // says "you" instead.
    const { totalItems, totalQuantity, totalValue, createdByName } = record
    return (
      <div className={styles.step}>
        <SheetHead title={titleOf(app, record)} />
        <p>{`${older.items(totalItems)} · ${older.bottles(totalQuantity)}`}</p>
        {totalValue > 0 && <p>{t.totalValue(formatWholeRupees(totalValue))}</p>}
        <p>
          {createdByName ? t.submittedBy(ageOf(app, record, now), createdByName) : t.submitted(ageOf(app, record, now))}
        </p>
        <b>{t.awaitingManager}</b>
        <p className={shared.soft14}>{t.awaitingExplained}</p>
        <CustomButton label={t.gotIt} onTap={close} />
      </div>
    )
  })
}
