/*
 * Offers the figures already known for a night, one block per source, with a button that hands the
 * whole entry to onTake. An entry may hold a cash count, a reported register or both, and each
 * half is drawn only if present, followed by who gave it and when. Counted cash is in rupees but
 * reported totals are in paise, so the latter are converted before formatting.
 */
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { expensesOfNight, type ReportedNight } from '#data/desk/day-close/night/reportedNight.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { momentWithinSentence } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { amountLines } from '../dayAmounts.ts'
import { StepText } from '../StepText.tsx'
import { closedAmountTexts } from '../texts/index.ts'
import styles from './night.module.css'
import { nightTexts } from './texts/index.ts'

interface Props {
  told: readonly ReportedNight[]
  /**
   * When undefined, the figures can still be read but the buttons do nothing.
   */
  onTake: ((taken: ReportedNight) => unknown) | undefined
}

/** What the chat tells of this night already: nobody writes the same figures a fourth time. */
export function ToldFigures({ told, onTake }: Props) {
  // Entries without a report share the key 'count', so the list may hold one such entry at most.
  // The first button's test id has no number; the second ends in -2.
  const t = useTexts(nightTexts)
  return (
    <V2FormCard testId="night-told">
      <p>{t.told}</p>
      {told.map((one, index) => (
        <div key={one.reported?.actorId ?? 'count'} className={styles.told}>
          <Figures {...one} />
          <V2Button
            label={t.takeFigures}
            testId={index === 0 ? 'night-take-told' : `night-take-told-${index + 1}`}
            onTap={onTake && (() => onTake(one))}
          />
        </div>
      ))}
    </V2FormCard>
  )
}

function Figures({ counted, reported }: ReportedNight) {
  const amounts = useTexts(closedAmountTexts)
  // Stays undefined without a report, which leaves out the amounts line below.
  const others = reported && { upi: rupeesIn(reported.upiTotal), expenses: rupeesIn(expensesOfNight(reported)) }
  return (
    <>
      {counted && <StepText figures={[amounts.cash(formatPaiseRupees(counted.totalRupees))]} />}
      {counted && <Teller {...counted} />}
      {others && <strong>{amountLines(amounts, others).join(' · ')}</strong>}
      {reported && <Teller {...reported} />}
    </>
  )
}

/**
 * Empty parts are filtered out, so no separator is left dangling.
 */
function Teller({ isOwn, by, at }: { isOwn: boolean; by: string; at: Date }) {
  const { you } = useTexts(commonTexts)
  const dates = useTexts(dateTexts)
  // The server's clock, not the device's, is what the moment is worded against.
  const now = useApp().get(ServerClock).now()
  return <small>{[isOwn ? you : by, momentWithinSentence(dates, at, now)].filter(Boolean).join(' · ')}</small>
}

/**
 * A missing total must stay undefined, since dividing it would give NaN; 12550 paise become 125.5,
 * and 0 stays 0.
 */
const rupeesIn = (paise: number | undefined) => (paise === undefined ? undefined : paise / 100)
