/*
 * Draws what scrolls away above the chats, from the search down to the first steps. Each part is
 * an observer that reads its own piece of the home or inbox state and gives null when it has
 * nothing to say, so the order here is fixed while the height changes. What the user types or
 * filters goes back into the home state, from which InboxState works out the rows. Taps on the
 * cards go to the home's actions, and the retry goes to `reload`.
 */
import { observer } from 'mobx-react-lite'
import { may } from '#core/access/permissions.ts'
import { UpdateBanner } from '#features/update/screens.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { InboxSearch } from '#kit/controls/SearchField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BanknotesIcon, NextIcon, WaitingIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { firstSlots } from './firstSlots.ts'
import styles from './InboxTop.module.css'
import { homeTexts } from './texts/index.ts'
import { useHome } from './useHome.ts'

/** Above the list of chats: the search, what went wrong, the filter, and what waits for this user. */
export const InboxTop = observer(function InboxTop() {
  // Only `isWhole` and `unreadOnly` are read here. The parts take no props, so a new count redraws
  // its own card and not the whole top.
  const { home, inbox } = useHome()
  const t = useTexts(homeTexts)
  // The chips keep no choice of their own: picking "unread" calls `filterUnread(true)`, and the
  // marked chip follows from `unreadOnly`. The cards for sales and cash stay during a search or
  // filter, but the first steps don't.
  return (
    <>
      <Search />
      {/* On a slow line it would take its turn before the list. */}
      {inbox.isWhole && <UpdateBanner />}
      <LoadFault />
      <div className={styles.filter}>
        <ChoiceChips
          scroll
          look="v2"
          items={[
            { value: 'all', label: t.allChats, testId: 'inbox-all' },
            { value: 'unread', label: t.unread, testId: 'inbox-unread' },
          ]}
          value={home.unreadOnly ? 'unread' : 'all'}
          onPick={(value) => home.filterUnread(value === 'unread')}
        />
      </div>
      <PendingSalesCard />
      <V2NakadMaangPatti />
      <CashToDecideCard />
      <FirstSteps />
    </>
  )
})

/** By itself: what stands below isn't drawn anew with each letter. */
const Search = observer(function Search() {
  // The field shows `home.search` itself, not the deferred rows, so typing stays quick even when
  // the list is slow to follow.
  const { home } = useHome()
  const { searchShopsAndChats } = useTexts(homeTexts)
  const { clearSearch } = useTexts(commonTexts)
  return (
    <div className={styles.search}>
      <InboxSearch
        hint={searchShopsAndChats}
        clearLabel={clearSearch}
        value={home.search}
        onChange={home.type}
        testId="v2-inbox-search"
      />
    </div>
  )
})

/**
 * Stands above the list even when chats from an earlier load are still shown below. With no groups
 * at all, InboxEmpty adds just an icon, and the words and the retry are found here.
 */
const LoadFault = observer(function LoadFault() {
  const { inbox, reload } = useHome()
  const { chatsDidNotLoad } = useTexts(homeTexts)
  const { retry, noInternet } = useTexts(commonTexts)
  // Decides the words, not whether the fault shows: a load can fail while the device is online,
  // and then "no internet" would be wrong.
  const { connectivity } = useApp().platform
  if (!inbox.store.groups.hasFailed) return null
  return (
    <div className={styles.fault} role="alert">
      {connectivity.kind === 'none' ? noInternet : chatsDidNotLoad}
      <Tap className={styles.retry} testId="v2-inbox-retry" onTap={reload}>
        {retry}
      </Tap>
    </div>
  )
})

const PendingSalesCard = observer(function PendingSalesCard() {
  const { home, actions } = useHome()
  const t = useTexts(homeTexts)
  const count = home.pendingSalesCount
  // Both must hold: with 4 sales waiting, a user who doesn't run the shop still sees no card.
  if (count === 0 || !home.runsTheShop) return null
  return (
    <Tap className={styles.card} testId="v2-aapke-liye" onTap={actions.openWaitingSales}>
      <WaitingIcon width={24} />
      <span className={styles.words}>
        <b>{t.salesWait(count)}</b>
        <small>{t.salesWaitExplained(count)}</small>
      </span>
      <NextIcon width={24} />
    </Tap>
  )
})

/** How many people wait for cash from this user. */
const V2NakadMaangPatti = observer(function V2NakadMaangPatti() {
  const { home, actions } = useHome()
  const t = useTexts(homeTexts)
  // The count is asked for again on looks that don't wait for a push and after the settings close,
  // so the card can come and go while the list is open.
  if (home.cashRequests === 0) return null
  return (
    <Tap className={styles.card} testId="v2-nakad-maang-patti" onTap={actions.openCash}>
      <BanknotesIcon width={24} />
      <span className={styles.words}>
        <b>{t.cashAsked(home.cashRequests)}</b>
        <small>{t.cashAskedHint}</small>
      </span>
      <NextIcon width={24} />
    </Tap>
  )
})

/** Cash that was handed to him or taken to the bank, and waits for his yes. */
const CashToDecideCard = observer(function CashToDecideCard() {
  const { home, actions } = useHome()
  const t = useTexts(homeTexts)
  // One entry for each shop, with two counts. If one shop has 2 handovers and 1 deposit and
  // another has 1 deposit, the card says 4. The tap then adds up the same counts shop by shop to
  // ask which one is meant.
  const counts = [...home.cashToDecide.values()]
  if (counts.length === 0) return null
  return (
    <Tap className={styles.card} testId="v2-nakad-haan" onTap={actions.openCashToDecide}>
      <BanknotesIcon width={24} />
      <span className={styles.words}>
        <b>{t.cashWaits(counts.reduce((sum, { handovers, deposits }) => sum + handovers + deposits, 0))}</b>
        <small>{t.cashWaitsHint}</small>
      </span>
      <NextIcon width={24} />
    </Tap>
  )
})

/** Comes after the chats, so that it doesn't hold them up. */
const FirstSteps = observer(function FirstSteps() {
  const { home, inbox, actions } = useHome()
  // A chosen shop doesn't count as narrowing here; it merely limits the card below to that shop.
  const isWholeList = !home.search.trim() && !home.unreadOnly
  // `isWhole` turns true once the list has what it needs, and the card waits for it. During a
  // search or the unread filter it would push the results down. The role is checked last and can
  // keep the card away for good.
  if (!inbox.isWhole || !isWholeList || !may(home.role, 'seeFirstSteps')) return null
  return (
    <firstSlots.ShuruatCard
      shops={home.scopeShop ? [home.scopeShop] : home.shops}
      revision={home.stepsRevision}
      openAccounts={actions.openAccounts}
    />
  )
})
