import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { may } from '#core/access/permissions.ts'
import { painted } from '#core/async/painted.ts'
import { untouched } from '#core/async/untouched.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { cashHandoverScreen } from '#features/money/cash/screens.ts'
import { openCashCountForGroup } from '#features/money/cash-count/screens.ts'
import { dayAccountCheckScreen, salesmanAccountsScreen } from '#features/money/day-accounts/screens.ts'
import { jamaFormScreen } from '#features/money/deposits/screens.ts'
import { expenseSheet } from '#features/money/expenses/screens.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { BankIcon, CalculatorIcon, ChecklistIcon, PaperIcon, ReceiptIcon, SwapIcon } from '#kit/icons.ts'
import { StillTop } from '#kit/layout/StillTop.tsx'
import { useKeptTop } from '#kit/layout/useKeptTop.ts'
import { useLoad } from '#kit/layout/useLoad.ts'
import { useNextPicture } from '#kit/layout/useNextPicture.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ActionTile } from './ActionTile.tsx'
import styles from './accounts.module.css'
import { CashCard, DepositHistory } from './CashCard.tsx'
import { KhateState } from './KhateState.ts'
import { LedgerBox } from './LedgerBox.tsx'
import { PartialFailure } from './PartialFailure.tsx'
import { SalesCard } from './SalesCard.tsx'
import type { AccountsProps } from './screens.ts'
import { TeamBox } from './TeamBox.tsx'

/** How long a user may take from seeing a row to touching it: until then no row moves. */
const REST_MS = 2000
/** So high are the two cards above the buttons. */
const [CASH_REM, SALES_REM] = [8, 11.4]

export default observer(function V2KhateTab({ role, shop }: AccountsProps) {
  const t = useTexts(cashTexts)
  const shopId = shop?.id ?? ''
  const state = useLoad((app) => new KhateState(app, shopId), [shopId])
  const { clock } = useApp().platform
  useEffect(() => state.start(() => untouched(clock, REST_MS)), [state, clock])
  const isOfNow = state.isOfNow()
  useEffect(() => {
    if (!isOfNow) void state.loadSales()
  }, [isOfNow, state])

  const cashTop = useKeptTop(shop ? 'accounts_cash/one' : 'accounts_cash/all', CASH_REM)
  const salesTop = useKeptTop('accounts_sales', SALES_REM)
  const { value: cash } = state.cash
  // The lists are drawn after the figures above them, which would otherwise show later.
  const lists = useNextPicture(cash)
  const isComing = cash ? !lists : state.isCashComing
  // While new figures load, the page stays as long as it was: whoever accepts one hand-over wants the next.
  const tab = useRef<HTMLDivElement>(null)
  const [height, setHeight] = useState(0)
  useEffect(() => {
    // Measured after painting: otherwise the whole page would be laid out and drawn twice before its figures show.
    if (lists) void painted().then(() => tab.current && setHeight(tab.current.offsetHeight))
  }, [lists])

  return (
    <div ref={tab} className={styles.tab} data-look="v2" style={{ minHeight: isComing ? height : undefined }}>
      <StillTop {...cashTop}>
        <div className={shared.stack12}>
          <PartialFailure state={state} />
          <CashCard state={state} shopId={shopId} />
        </div>
      </StillTop>
      <DepositHistory state={state} shopId={shopId} />
      {shop && (
        <StillTop {...salesTop}>
          <SalesCard state={state} isOfNow={isOfNow} />
        </StillTop>
      )}
      <Actions state={state} role={role} shop={shop} />
      <TeamBox team={lists?.team ?? []} shopId={shopId} onCorrected={state.load} />
      {shop ? (
        <LedgerBox state={state} shopId={shop.id} isComing={isComing} />
      ) : (
        <p className={styles.note} data-testid="v2-khate-dukaan-chunein">
          {t.pickShopForOverview}
        </p>
      )}
    </div>
  )
})

/** All that can be done from here. A piece of its own, so that it isn't drawn anew with each figure that comes. */
const Actions = observer(function Actions({ role, shop, state }: AccountsProps & { state: KhateState }) {
  const app = useApp()
  const t = useTexts(cashTexts)
  const reports = useTexts(dayReportTexts)
  const { id: shopId, name: shopName } = shop ?? { id: '', name: '' }
  // The new figures aren't waited for: on a bad line a button would take no other tap until they are there.
  const handOver = async () => {
    await open(cashHandoverScreen, { shopId, shopName })
    void state.load()
  }
  const deposit = async () => {
    if (await open(jamaFormScreen, shop ? { shopId, shopName } : {})) void state.load()
  }
  const writeExpense = async () => {
    if (await open(expenseSheet, { shopId, shopName })) void state.load()
  }
  const openOwn = async () => {
    await open(salesmanAccountsScreen, { shop: { id: shopId, name: shopName }, role })
    void state.load()
  }
  return (
    <>
      {shop && (
        <V2Button
          outlined
          icon={<CalculatorIcon />}
          label={app.get(Bhasha).configText('count.title')}
          testId="accounts-cash-count"
          onTap={() => openCashCountForGroup(app, { shopId })}
        />
      )}
      <div className={styles.tiles}>
        <ActionTile Icon={SwapIcon} label={t.handOverCash} testId="v2-khate-saunpo" onTap={handOver} />
        <ActionTile Icon={BankIcon} label={t.bankDeposit} testId="v2-khate-jama" onTap={deposit} />
        {may(role, 'writeExpenses') && (
          <ActionTile Icon={ReceiptIcon} label={t.expense} testId="v2-khate-kharch" onTap={writeExpense} />
        )}
      </div>
      {shop && (
        <div className={styles.links}>
          {may(role, 'reportOwnDays') && (
            <Button
              kind="text"
              look="v2"
              icon={<PaperIcon />}
              label={reports.myDayReport}
              testId="v2-khate-meri-report"
              onTap={openOwn}
            />
          )}
          <Button
            kind="text"
            look="v2"
            icon={<ChecklistIcon />}
            label={reports.staffReports}
            testId="v2-khate-din-hisaab"
            onTap={() => open(dayAccountCheckScreen, { shop, role })}
          />
        </div>
      )}
    </>
  )
})
