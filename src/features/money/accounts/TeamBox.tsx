/*
 * Lists the members whose cash balance isn't zero, with a total of the positive ones above them.
 * `TeamBox` filters, sorts and sums, then hands each balance to a `Holder`, which draws the row.
 * Where the user may correct that member's balance the row can be tapped, and after the correction
 * the caller's `onCorrected` runs, so that it can load the figures again.
 */
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { ledgerTexts } from '#data/money/cash/ledger/texts/index.ts'
import type { TeamCashBalance } from '#data/money/cash/TeamCashBalance.ts'
import { tellHoldersApart } from '#data/money/cash/tellApart.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { mayChangeMember } from '#data/people/team/teamRules.ts'
import { correctCash } from '#features/tools/screens.ts'
import { V2Chip } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { NextIcon } from '#kit/icons.ts'
import { relativeDayText } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import styles from './accounts.module.css'
import { isBalanceUnconfirmed } from './isBalanceUnconfirmed.ts'

interface Props {
  team: readonly TeamCashBalance[]
  shopId?: string
  onCorrected?: () => unknown
}

/**
 * Who holds how much of the shop's cash, the most first. Whoever has spent more than the books gave him holds none, but
 * the owner must hear of him.
 */
export function TeamBox({ team, shopId, onCorrected }: Props) {
  const { teamCash } = useTexts(ledgerTexts)
  // Balances of -11,266, 0, 9,200.5 and 3,000 become 9,200.5, 3,000, -11,266: minus amounts sink
  // to the end. `toSorted` gives a new array and leaves the one passed in as it was.
  const holders = team
    .filter(({ currentBalance }) => currentBalance !== 0)
    .toSorted((a, b) => b.currentBalance - a.currentBalance)
  if (holders.length === 0) return null
  // Given the whole team, not just the holders: members without a row here are taken into account,
  // too.
  const details = tellHoldersApart(team)
  // A minus counts as 0. Otherwise 3,000 held by one and -1,000 of another would read as 2,000,
  // though 3,000 is in hand.
  const total = sumRupees(holders.map(({ currentBalance }) => Math.max(0, currentBalance)))
  return (
    <section className={styles.box}>
      <header className={styles.band}>
        <h2>{teamCash}</h2>
        <b data-testid="v2-khate-team-jod">{formatPaiseRupees(total)}</b>
      </header>
      {holders.map((one) => (
        <Holder
          key={one.userId}
          holds={one}
          shopId={shopId}
          details={details.get(one.userId)}
          onCorrected={onCorrected}
        />
      ))}
    </section>
  )
}

interface HolderProps {
  holds: TeamCashBalance
  shopId: string | undefined
  details: string | undefined
  onCorrected: (() => unknown) | undefined
}

function Holder({ holds, shopId, details, onCorrected }: HolderProps) {
  const app = useApp()
  const { user = {}, may } = app.get(AuthProvider)
  const now = useNow()
  const t = useTexts(ledgerTexts)
  const dates = useTexts(dateTexts)
  const { dotPair, lastChange } = useTexts(workTexts)
  const { userId, lastUpdatedAt, currentBalance } = holds
  const isBelowZero = currentBalance < 0
  // `||` rather than `??`, so an empty name also falls through to the next one.
  const name = holds.fullName || holds.userName || t.somebody
  // Where an amount of his is wrong, this puts it right.
  const mayCorrect = may('setBalances') && mayChangeMember({ id: userId, role: holds.role }, user)
  // `onCorrected` runs once `correctCash` has ended, whatever it answers, and is awaited, so the
  // tap lasts until the caller's work is done.
  const correct = async () => {
    await correctCash(app, { id: userId, name, shopId })
    await onCorrected?.()
  }
  const words = (
    <div className={styles.words}>
      <p>{name}</p>
      {details && <p className={styles.small}>{details}</p>}
      {lastUpdatedAt && (
        <p className={styles.small}>{dotPair(lastChange, relativeDayText(dates, lastUpdatedAt, now))}</p>
      )}
      {isBelowZero && <p className={styles.warn}>{t.notInTotal}</p>}
      {isBalanceUnconfirmed(holds) && (
        <V2Chip tone="warn" label={t.staffNotConfirmed} testId={`v2-khate-staff-pakka-nahi-${userId}`} />
      )}
    </div>
  )
  const figure = <b className={styles.figure}>{formatSignedRupees(currentBalance)}</b>
  // Both kinds of row carry the same class and test id; the plain div has to pass the id on as
  // `data-testid` itself.
  const shared = { className: styles.row, testId: `v2-khate-team-${userId}` }
  return mayCorrect ? (
    <Tap {...shared} onTap={correct}>
      {words}
      <span className={styles.leads}>
        {figure}
        <NextIcon width={20} color="var(--ink-faint)" />
      </span>
    </Tap>
  ) : (
    <div className={styles.row} data-testid={shared.testId}>
      {words}
      {figure}
    </div>
  )
}
