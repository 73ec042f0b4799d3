/*
 * Builds the assistant manager's home from one RoleHomeState that is kept across renders. The
 * state is asked for the selected shop's sheets besides the dashboard figures: the user's own
 * entry is picked from the sheets, and yesterday's three tiles come from the summary. Cash on hand
 * goes another way, through its own list hook, so it can load or fail apart from the rest. The
 * sections only read the state; RoleHomeFrame sees to following and refreshing it.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { BankIcon, InboxIcon, WalletIcon } from '#kit/icons.ts'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useCashList } from '#unopened/kit/cash/useCashList.ts'
import { HomeStatusCard } from '#unopened/kit/home/HomeStatusCard.tsx'
import { CashActionChip, SummaryTile } from '#unopened/kit/home/HomeTiles.tsx'
import { myEntry } from './myEntry.ts'
import { homePlaces } from './places.ts'
import { RoleHomeFrame } from './RoleHomeFrame.tsx'
import { RoleHomeState } from './RoleHomeState.ts'
import styles from './roleHomes.module.css'
import { assistantTiles, RoleTiles } from './roleTiles.tsx'
import { TeamStatus } from './sections.tsx'

/** His own sale of yesterday, those of the others, and the shop's cash. */
export default observer(function AssistantManagerHome() {
  const app = useApp()
  const [state] = useState(() => new RoleHomeState(app, { sheets: true }))
  const sheets = state.sheets?.fresh
  // While `sheets` is undefined the card gets neither status nor amount. An empty list is already
  // an answer and gives 'notSubmitted'.
  const mine = sheets && myEntry(sheets, state.yesterday, app.session.getUserId())
  return (
    <RoleHomeFrame state={state} isOfShop testId="assistant-home">
      <div className={styles.gap}>
        <HomeStatusCard title="My Entry" status={mine?.status} amount={mine?.amount} />
      </div>
      <TeamStatus state={state} title="Team Submissions" />
      <HomeSectionHeader title="Cash Tasks" />
      <div className={styles.cash}>
        <CashOnHand />
        <SideBySide>
          <CashActionChip
            label="Collect Cash"
            icon={<InboxIcon />}
            testId="home-collect-cash"
            onTap={() => homePlaces.cash(app)}
          />
          <CashActionChip
            label="Submit to Bank"
            icon={<BankIcon />}
            testId="home-submit-cash"
            onTap={() => homePlaces.cash(app)}
          />
        </SideBySide>
      </div>
      <Yesterday state={state} />
      <div className={styles.gap}>
        <RoleTiles tiles={assistantTiles} />
      </div>
    </RoleHomeFrame>
  )
})

const CashOnHand = observer(function CashOnHand() {
  const { fresh, isLoading, hasFailed } = useCashList((lists) => lists.balance())
  // Only an unknown balance becomes '--'; a balance of 0 is formatted like any other. The ring
  // below hides the '--' while something loads or nothing has failed yet, so the dashes appear
  // only after a failure with no load under way.
  const amount = fresh === undefined ? '--' : formatWholeRupees(fresh)
  return (
    <p className={styles.held}>
      <WalletIcon />
      Cash on Hand
      <b data-testid="home-cash">{fresh === undefined && (isLoading || !hasFailed) ? <Ring size={16} /> : amount}</b>
    </p>
  )
})

const Yesterday = observer(function Yesterday({ state }: { state: RoleHomeState }) {
  // A summary at hand wins over `isLoading`, so the tiles can stay during a refresh. The dash
  // means that loading has ended without figures. Card and UPI share a tile: 300 by card and 200
  // by UPI show as 500.
  const { summary, isLoading } = state
  return (
    <section data-testid="home-yesterday">
      <HomeSectionHeader title="Yesterday's Summary" />
      {summary ? (
        <SideBySide keepsWords min={95}>
          <SummaryTile label="Total Sales" value={formatWholeRupees(summary.totalRevenue)} />
          <SummaryTile label="Cash" value={formatWholeRupees(summary.cashAmount)} />
          <SummaryTile label="Card+UPI" value={formatWholeRupees(summary.cardAmount + summary.upiAmount)} />
        </SideBySide>
      ) : isLoading ? (
        <Waiting />
      ) : (
        <ListNote text="—" />
      )}
    </section>
  )
})
