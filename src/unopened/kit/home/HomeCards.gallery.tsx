/*
 * Lays out the parts of the older homes on one page with made-up figures, so that their states can
 * be compared by eye. The handlers do nothing, and no figure is fetched. The header still reads
 * its tag line through useApp, so the page needs an app around it.
 */
import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { LongReceiptIcon, WalletIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { HomeApprovalCard } from './HomeApprovalCard.tsx'
import { HomeScreenHeader } from './HomeScreenHeader.tsx'
import { HomeShopComparisonTable } from './HomeShopComparisonTable.tsx'
import { type EntryStatus, HomeStatusCard } from './HomeStatusCard.tsx'
import { HomeTeamStatusRow } from './HomeTeamStatusRow.tsx'
import { CashActionChip, HomeExceptionAlert, InfoTile, SummaryTile } from './HomeTiles.tsx'
import { NoShopAssignedView } from './NoShopAssignedView.tsx'

/**
 * The order counts: the page gives an amount from place 2 on, so pending, approved and rejected
 * show one, while notSubmitted and draft don't.
 */
const STATES: readonly EntryStatus[] = ['notSubmitted', 'draft', 'pending', 'approved', 'rejected']
/**
 * Goes into both the header and the table, so that each is seen with a long shop name.
 */
const LONG = 'Balaji Wines, Old Bus Stand Road'

/** What the older homes are built from. */
export default function HomeCardsGallery() {
  // The edge cases are here on purpose: approval cards with 12, 0 and an unknown count, a table
  // without rows, and a status that nobody knows. The team member who hasn't submitted is given an
  // amount of 5, which the row must not show.
  return (
    <div data-look="older" style={{ display: 'grid', gap: 8, padding: 16 }}>
      <HomeScreenHeader userName="Ravi" shopName={LONG} bell={null} onAvatarTap={() => {}} onShopTap={() => {}} />
      {STATES.map((status, at) => (
        <HomeStatusCard key={status} title="My Entry" status={status} amount={at > 1 ? 1234.6 : undefined} />
      ))}
      <div style={{ display: 'flex', gap: 12 }}>
        <HomeApprovalCard title="Daily Sales" count={12} icon={<LongReceiptIcon />} onTap={() => {}} />
        <HomeApprovalCard title="Cash" count={0} icon={<WalletIcon />} onTap={() => {}} />
      </div>
      <HomeSectionHeader title="Team Status (1/2)" />
      <HomeTeamStatusRow submitted name="Ravi Kumar" amount={39_370} />
      <HomeTeamStatusRow submitted={false} name="Venkatanarasimharajuvaripeta Subramaniam" amount={5} />
      <HomeShopComparisonTable
        rows={[
          { shopName: LONG, salesCount: 3, totalAmount: 1_234_567.5, pendingCount: 2 },
          { shopName: 'Station Road', salesCount: 1, totalAmount: 0, pendingCount: 0 },
        ]}
      />
      <HomeShopComparisonTable rows={[]} />
      <HomeApprovalCard title="Cash" count={undefined} icon={<WalletIcon />} onTap={() => {}} />
      <HomeStatusCard title="My Entry" status={undefined} />
      <HomeExceptionAlert message="3 sales pending approval" />
      <SideBySide keepsWords min={95}>
        <InfoTile label="Active Users" value="9/12" color="#3b82f6" icon={<WalletIcon />} />
        <SummaryTile label="Card+UPI" value="₹1501" />
        <CashActionChip label="Submit to Bank" icon={<WalletIcon />} onTap={() => {}} />
      </SideBySide>
      <NoShopAssignedView hasFailed onRetry={() => {}} />
    </div>
  )
}
