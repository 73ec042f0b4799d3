import { formatPaiseRupees } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { ReportedNight } from '#data/desk/day-close/night/reportedNight.ts'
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
  told: ReportedNight
  onTake: (() => unknown) | undefined
}

/** What the chat tells of this night already: nobody writes the same figures a fourth time. */
export function ToldFigures({ told: { counted, reported }, onTake }: Props) {
  const t = useTexts(nightTexts)
  const amounts = useTexts(closedAmountTexts)
  const { upiTotal, expenseTotal } = reported ?? {}
  const others = { upi: rupeesIn(upiTotal), expenses: rupeesIn(expenseTotal) }
  return (
    <V2FormCard testId="night-told">
      <div className={styles.told}>
        <p>{t.told}</p>
        {counted && <StepText figures={[amounts.cash(formatPaiseRupees(counted.totalRupees))]} />}
        {counted && <Teller {...counted} />}
        {reported && <strong>{amountLines(amounts, others).join(' · ')}</strong>}
        {reported && <Teller {...reported} />}
        <V2Button label={t.takeFigures} testId="night-take-told" onTap={onTake} />
      </div>
    </V2FormCard>
  )
}

function Teller({ isOwn, by, at }: { isOwn: boolean; by: string; at: Date }) {
  const { you } = useTexts(commonTexts)
  const dates = useTexts(dateTexts)
  const now = useApp().get(ServerClock).now()
  return <small>{[isOwn ? you : by, momentWithinSentence(dates, at, now)].filter(Boolean).join(' · ')}</small>
}

const rupeesIn = (paise: number | undefined) => (paise === undefined ? undefined : paise / 100)
