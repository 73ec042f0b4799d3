/*
 * Draws the cash entries of one shop under a heading for each day and reaches further back in
 * steps of a hundred. It doesn't fetch a next page: it asks CashLists for a longer list from the
 * start and leaves the shorter one on the screen until the longer has a value. The button for
 * older entries either raises the limit or, if a step is still open, loads that same step again.
 * An entry that belongs to a sale opens it.
 */
import { observer } from 'mobx-react-lite'
import { memo, useState } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { BankIcon, CallMadeIcon, CallReceivedIcon, CartIcon, EditIcon, HistoryIcon, WalletIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView, MoreButton } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'
import { CashLists } from './CashLists.ts'
import styles from './cash.module.css'
import { typeWords } from './entryLook.ts'
import { dayTitle, groupByDay } from './historyDays.ts'
import { openSaleDetails, saleOfEntry } from './openEntry.tsx'

/**
 * Both the first limit and the step, so `limit - PAGE` is always the list that was shown before.
 */
const PAGE = 100

export default observer(function CashHistory({ shopId, close }: ScreenProps<{ shopId: string }>) {
  const lists = useApp().get(CashLists)
  const [limit, grow] = useState(PAGE)
  const wanted = useCashList((lists) => lists.history(limit, shopId))
  // Until all of it is there anew, what one reads stays where it is.
  const isGrowing = limit > PAGE && wanted.value === undefined
  // With a limit of 200 that has no value yet, the list of 100 stays. During the first load there
  // is no shorter one, so LoadView gets the wanted list and can show that it loads or failed.
  const shown = isGrowing ? lists.history(limit - PAGE, shopId) : wanted
  // Grouping and headings share this one day, so they can't disagree around midnight.
  const today = phoneToday(useNow())
  const empty = (
    <ModernEmptyState
      icon={<HistoryIcon width={48} />}
      title="No Transactions"
      text="No cash transactions to display yet."
    />
  )
  // Loading and failure are told of the longer list only while it is on its way. hasMore can stay
  // true, because the length check further down decides whether the button is drawn at all.
  const more = {
    isLoading: false,
    hasMore: true,
    isLoadingMore: isGrowing && wanted.isLoading,
    hasMoreFailed: isGrowing && wanted.hasFailed,
    // While a step is open or has failed, a tap loads it again and leaves the limit alone. Going
    // on from 200 to 300 then would make the list of 200 the shown one, which has no value, and
    // the page would lose its entries.
    loadMore: async () => (isGrowing ? wanted.load() : grow(limit + PAGE)),
  }
  // Fewer entries than asked for means the end: 140 for a limit of 200. Exactly 200 may have more
  // behind them, so the button stays. While growing, the count is held against the limit of the
  // list on the screen, not the wanted one.
  return (
    <Page pad="16px" title="Cash History" onBack={close} onRefresh={() => lists.stale('history')} testId="cash-history">
      <LoadView of={shown} empty={empty} saysWhy>
        {(entries) => (
          <>
            {[...groupByDay(entries, today)].map(([day, ofDay]) => (
              <section key={day} className={styles.day}>
                <h2 className={styles.heading}>{dayTitle(day, today)}</h2>
                <Card pad="0 14px">
                  <div className={styles.rows}>
                    {ofDay.map((entry) => (
                      <EntryRow key={entry.id} entry={entry} />
                    ))}
                  </div>
                </Card>
              </section>
            ))}
            {entries.length < (isGrowing ? limit - PAGE : limit) ? (
              <p className={styles.end}>— end of history —</p>
            ) : (
              <MoreButton of={more} label="Load older transactions" testId="history-more" />
            )}
          </>
        )}
      </LoadView>
    </Page>
  )
})

const ICONS: ReadonlyMap<string, typeof BankIcon> = new Map([
  ['sale', CartIcon],
  ['collection_received', CallReceivedIcon],
  ['collection_given', CallMadeIcon],
  ['submission', BankIcon],
  ['adjustment', EditIcon],
])

/**
 * The page redraws with useNow and while a list grows; memo spares a row whose entry is still the
 * same object. The row shows a time of day and not an age, so it needs no `now` from its parent.
 */
const EntryRow = memo(function EntryRow({ entry }: { entry: CashTransaction }) {
  const app = useApp()
  const { id, transactionType, amount, description, previousBalance, newBalance, transactionDate } = entry
  const Icon = ICONS.get(transactionType) ?? WalletIcon
  const isIn = amount > 0
  const saleId = saleOfEntry(entry)
  // Only the plus is added by hand; a negative amount goes to formatRupees with its sign. Tag and
  // tap depend on saleId, so an entry without a sale can't be opened.
  return (
    <Row
      line
      lead={
        <IconBox
          icon={<Icon />}
          tone={isIn ? 'var(--green-deep)' : 'var(--red-deep)'}
          fill={isIn ? 'var(--good-fill)' : 'var(--bad-fill)'}
        />
      }
      title={typeWords(transactionType).replaceAll('_', ' ')}
      sub={[description, `Balance: ${formatRupees(previousBalance)} → ${formatRupees(newBalance)}`]}
      side={
        <Amount text={(isIn ? '+' : '') + formatRupees(amount)} tone={isIn ? 'var(--green-deep)' : 'var(--red-deep)'}>
          <small>{formatClock12h(transactionDate ?? app.get(ServerClock).now())}</small>
          {saleId && <Tag label="View" />}
        </Amount>
      }
      chevron={saleId !== undefined}
      testId={`history-${id}`}
      onTap={saleId ? () => openSaleDetails(app, saleId) : undefined}
    />
  )
})
