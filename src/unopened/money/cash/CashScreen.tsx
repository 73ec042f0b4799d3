/*
 * Shows what cash the user holds, who else holds some of the shop's, and the newest entries of the
 * ledger. Cash waits for the shop selection and hands its id to OfShop, which owns five separate
 * readings and passes them down to Held, Holders and Entries. These get either the Load itself, to
 * tell waiting from failure, or just its value with an empty list in its place. Pulling down, the
 * note about old data and a finished handover or deposit all run the same reload of the five.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { BvTile } from '#classic/kit/controls/BvTile.tsx'
import { BvHeader, BvHeaderStat } from '#classic/kit/layout/BvHeader.tsx'
import { Load, oldestOf } from '#core/async/Load.ts'
import { formatSignedRupees } from '#core/money/amountText.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { type CashCollection, isFor } from '#data/money/cash/CashCollection.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import { describeCashEntry } from '#data/money/cash/ledger/cashEntryWords.ts'
import { ledgerTexts } from '#data/money/cash/ledger/texts/index.ts'
import { byPerson, type TeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { cashHandoverScreen } from '#features/money/cash/screens.ts'
import { jamaFormScreen } from '#features/money/deposits/screens.ts'
import { useEntryTexts } from '#kit/cash/useEntryTexts.ts'
import { BankIcon, LongReceiptIcon, MailIcon, SwapIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { BvNote } from '#kit/layout/FormText.tsx'
import { BvKV } from '#kit/layout/KeyValue.tsx'
import { useAge } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { BvKankaal } from '#kit/layout/Skeleton.tsx'
import { BvKhali } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonth } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { expensesScreen } from '#unopened/money/expenses/screens.ts'
import styles from './cashScreen.module.css'

/**
 * Limits both the approved deposits and the ledger entries that are read.
 */
const NEWEST = 20

export default observer(function Cash(_: ScreenProps<object>) {
  const { selectedShop, ensureLoaded } = useApp().get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // Until a shop is selected the id is '' and the page is drawn all the same. The key then mounts
  // a new OfShop for the real id, with readings of its own.
  const { id = '', name = '' } = selectedShop ?? {}
  return <OfShop key={id} shopId={id} shopName={name} />
})

/** Each reading may fail by itself. */
const OfShop = observer(function OfShop({ shopId, shopName }: { shopId: string; shopName: string }) {
  const t = useTexts(cashTexts)
  const common = useTexts(commonTexts)
  // The one reading without a shop: it is the user's whole balance, hence the empty dependencies.
  const balance = useLoad((app) => new Load(app, (kept) => kept.get(CashClient).getBalance()), [])
  const deposits = useLoad(
    (app) =>
      new Load(app, (kept) => kept.get(DepositClient).getSubmissions({ shopId, status: 'approved', limit: NEWEST })),
    [shopId],
  )
  const team = useLoad((app) => new Load(app, (kept) => kept.get(CashClient).getTeamBalances(shopId)), [shopId])
  const history = useLoad((app) => new Load(app, (kept) => kept.get(CashClient).getHistory(NEWEST, shopId)), [shopId])
  // Without a shop this answers an empty list and asks the server nothing.
  const waiting = useLoad(
    (app) => new Load(app, async (kept) => (shopId ? kept.get(CashClient).getCollections(shopId) : [])),
    [shopId],
  )
  const all = [balance, deposits, team, history, waiting]
  const load = () => Promise.all(all.map((one) => one.load()))
  const age = useAge(oldestOf(all))
  // An empty id or name is left out altogether instead of being passed on as '': with neither
  // known this is {}.
  const shop = { ...(shopId && { shopId }), ...(shopName && { shopName }) }
  // Reloads however the handover screen was left, whereas deposit below reloads only if its form
  // answers with something truthy.
  const handOver = async () => {
    await open(cashHandoverScreen, shop)
    // Not waited for: on a slow line the button would take no other tap until then.
    void load()
  }
  const deposit = async () => {
    if (await open(jamaFormScreen, shop)) void load()
  }
  // The skeleton stands only while team and history both have no value and at least one is still
  // loading. As soon as either arrives the cards are drawn. If both fail, Holders draws nothing
  // and Entries offers another try.
  const isComing = !team.value && !history.value && (team.isLoading || history.isLoading)
  return (
    <Page
      look="bv"
      pad="12px 14px 24px"
      top={<BvHeader title={common.cash} stat={<Held balance={balance} deposits={deposits} shopName={shopName} />} />}
      onRefresh={load}
      testId="cash-screen"
    >
      <div className={styles.tiles}>
        <BvTile stacked label={t.handOverCash} icon={<SwapIcon />} testId="cash-screen-handover" onTap={handOver} />
        <BvTile stacked label={t.bankDeposit} icon={<BankIcon />} testId="cash-screen-deposit" onTap={deposit} />
        <BvTile
          stacked
          label={t.expense}
          icon={<LongReceiptIcon />}
          testId="cash-screen-expenses"
          onTap={() => open(expensesScreen)}
        />
      </div>
      {age && <BvNote kind="amber" text={age} action={common.tryAgain} onAction={load} testId="cash-screen-old" />}
      {isComing ? (
        <BvKankaal rows={3} />
      ) : (
        <>
          <Holders team={team.value ?? []} />
          <Entries history={history} waiting={waiting.value ?? []} />
        </>
      )}
    </Page>
  )
})

interface HeldProps {
  balance: Load<number>
  deposits: Load<CashSubmission[]>
  shopName: string
}

/**
 * The header figure with one line beneath it. Zero is a real balance and is shown as such; only an
 * undefined value is replaced, by '…' while it is awaited and by '—' once it has failed.
 */
const Held = observer(function Held({ balance, deposits, shopName }: HeldProps) {
  const { configText } = useApp().get(Bhasha)
  const { cashWithYou } = useTexts(cashTexts)
  const dates = useTexts(dateTexts)
  const { value, hasFailed } = balance
  // toSorted copies, so the array inside the Load keeps its order. Days are compared as text with
  // the greatest first, and a deposit without a day goes to the end. No deposits give undefined,
  // and the line falls back to the shop's name.
  const last = deposits.value?.toSorted((a, b) => (b.day ?? '').localeCompare(a.day ?? ''))[0]
  // Reads "label: day · bank account"; a missing account is filtered out, and its separator goes
  // with it.
  const lastLine =
    last &&
    [configText('cash.last_deposit') + (last.day ? `: ${formatDayMonth(dates, last.day)}` : ''), last.bankAccountName]
      .filter(Boolean)
      .join(' · ')
  // A balance that failed without any value comes first, then the last deposit, then the shop.
  // While a value is there, a failure isn't mentioned here.
  const line = value === undefined && hasFailed ? configText('cash.balance_unavailable') : (lastLine ?? shopName)
  return (
    <div data-testid="cash-screen-held">
      <BvHeaderStat
        label={cashWithYou}
        value={value === undefined ? '' : formatSignedRupees(value)}
        {...(value === undefined && { instead: hasFailed ? '—' : '…' })}
        {...(line && { line })}
        size={26}
      />
    </div>
  )
})

/** Who holds the shop's cash, and since when. */
function Holders({ team }: { team: readonly TeamCashBalance[] }) {
  const bhasha = useApp().get(Bhasha)
  const now = useNow()
  const { teamCash } = useTexts(ledgerTexts)
  // Taken per person, then cut to those above zero and put in order, largest first. The sum below
  // adds up just these, so a negative balance doesn't lower it.
  const holders = byPerson(team)
    .filter(({ currentBalance }) => currentBalance > 0)
    .toSorted((a, b) => b.currentBalance - a.currentBalance)
  // Has to stay below the hooks, which React needs to run in the same order at each draw.
  if (holders.length === 0) return null
  const heldFor = (since: Date) => {
    // Counts full days since the last update, not dates: 47 hours make 1 day, 23 hours make 0 and
    // read as today, even across midnight. A time slightly ahead of this clock also reads as
    // today.
    const days = Math.trunc((now.getTime() - since.getTime()) / DAY_MS)
    return days > 0 ? bhasha.configText('cash.held_days', { days }) : bhasha.configText('cash.held_today')
  }
  return (
    <BvCard testId="cash-screen-holders">
      <p className={styles.sum}>
        {teamCash}
        <b>{formatSignedRupees(sumRupees(holders.map(({ currentBalance }) => currentBalance)))}</b>
      </p>
      {holders.map(({ userId, fullName, userName, role, currentBalance, lastUpdatedAt }) => (
        <BvKV
          key={userId}
          label={[fullName || userName || roleLabel(bhasha, role), lastUpdatedAt && heldFor(lastUpdatedAt)]
            .filter(Boolean)
            .join(' · ')}
          value={formatSignedRupees(currentBalance)}
        />
      ))}
    </BvCard>
  )
}

interface EntriesProps {
  history: Load<CashTransaction[]>
  waiting: readonly CashCollection[]
}

/**
 * Handovers not yet accepted stand above the ledger entries, and the note about no entries needs
 * both to be empty. Without a ledger nothing is drawn until it has failed; then the waiting ones
 * stay hidden too, and a retry loads the ledger alone.
 */
const Entries = observer(function Entries({ history, waiting }: EntriesProps) {
  const texts = useEntryTexts()
  const { recentCash, noEntries, ledgerDidNotLoad } = texts.own
  const { tryAgain } = useTexts(commonTexts)
  const { value } = history
  return (
    <section>
      <h2 className={styles.heading}>{recentCash}</h2>
      {!value ? (
        history.hasFailed && (
          <BvKhali
            message={ledgerDidNotLoad}
            icon={<MailIcon width={40} />}
            action={{ label: tryAgain, testId: 'cash-screen-again', onTap: history.load }}
          />
        )
      ) : value.length + waiting.length === 0 ? (
        <BvNote kind="soft" text={noEntries} />
      ) : (
        <div data-testid="cash-screen-entries">
          {waiting.map((one) => (
            <Handover key={one.id} handover={one} />
          ))}
          {value.map((entry) => {
            const { title, detail, note } = describeCashEntry(entry, texts)
            // The sign is put in front by hand and the amount made positive, so −250 becomes '−'
            // and the text for 250. Zero gets a plus but not data-in, because that asks for more
            // than zero; undefined leaves the attribute out.
            const isIn = entry.amount >= 0
            return (
              <div key={entry.id} className={styles.row}>
                <span>
                  {title}
                  <small>{[detail !== title && detail, note].filter(Boolean).join(' · ')}</small>
                </span>
                <b data-in={entry.amount > 0 || undefined}>
                  {(isIn ? '+' : '−') + formatSignedRupees(Math.abs(entry.amount))}
                </b>
              </div>
            )
          })}
        </div>
      )}
    </section>
  )
})

/**
 * A handover that waits for acceptance, signed from the user's point of view: plus if it is meant
 * for him, minus otherwise.
 */
function Handover({ handover }: { handover: CashCollection }) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const { handedTo } = useTexts(cashTexts)
  const { handedBy, awaitsAcceptance } = useTexts(ledgerTexts)
  const { amount, fromUser, toUser } = handover
  const [from, to] = [fromUser?.name, toUser?.name]
  const isForMe = isFor(handover, app.session.getUserId())
  // With both names known, the receiver reads who handed it over and anybody else reads whom it
  // went to. With one name that one is used, whichever side the user is on; with none a general
  // word stands in.
  const title = to && !(isForMe && from) ? handedTo(to) : from ? handedBy(from) : configText('cash.transfer')
  return (
    <div className={styles.row}>
      <span>
        {title}
        <small data-waits>{awaitsAcceptance}</small>
      </span>
      <b data-in={isForMe || undefined}>{(isForMe ? '+' : '−') + formatSignedRupees(amount)}</b>
    </div>
  )
}
