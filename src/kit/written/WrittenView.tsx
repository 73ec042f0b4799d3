/*
 * Asks whether an entry is in the books already and answers with those entries that count as the
 * same; an empty list means that his own is to be written in full. `rest` tells how many rupees of
 * his remain once given entries are taken off, and it decides between two forms: one yes or no for
 * the whole list, or a tick for each entry. The ticks are the only state; the title, the buttons
 * and the answer follow from them at each drawing.
 */
import { useState } from 'react'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { EntryMarks, WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import type { AskedWritten } from '#core/pending/WrittenQuestion.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { formatDayLabel, momentWithinSentence, nearDay } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { CheckRow } from '../controls/CheckRow.tsx'
import { AskView } from '../stack/AskView.tsx'
import { writtenTexts } from './texts/index.ts'
import styles from './WrittenView.module.css'

interface Props extends AskedWritten {
  onAnswer: (same: readonly WrittenEntry[]) => void
}

/**
 * Whoever answers without reading books nothing twice: the button that stands out says that it is the same. Where only a
 * part may be there, he ticks what is in his, and it says what is left.
 */
export function WrittenView({ mine, there, rest, onAnswer }: Props) {
  const t = useTexts(writtenTexts)
  const sumOf = useSum()
  // Ticks make sense only if some entry by itself leaves a remainder. When each one alone covers
  // his sum, or no `rest` was given, the whole list is answered at once.
  const isInParts = rest !== undefined && there.some((one) => rest([one]) > 0)
  // Entries marked as his own start ticked. This runs for the first drawing only, and ticks are
  // compared by identity, so they must be the very objects from `there`.
  const [ticked, tick] = useState(() => there.filter(({ isOwn }) => isOwn))
  const same = isInParts ? ticked : there
  // With nothing ticked `rest` is not asked and 0 is left, so the button doesn't offer to write a
  // remainder.
  const left = (same.length > 0 && rest?.(same)) || 0
  const own = sumOf(mine)
  return (
    <AskView
      as="sheet"
      title={t.isWritten}
      text={isInParts ? t.tickWhatIsIn(own) : t.yoursAndThis(own)}
      yes={left > 0 ? t.writeRest(formatExactRupees(left)) : t.isSame}
      no={isInParts ? t.writeAll(own) : t.writeMineToo}
      canSayYes={same.length > 0}
      yesTestId="v2-supd-wahi"
      noTestId="v2-supd-alag"
      onAnswer={(isSame) => onAnswer(isSame ? same : [])}
    >
      <ul className={styles.rows}>
        {there.map((one, at) => (
          <li key={one.id}>
            {isInParts ? (
              <CheckRow
                checked={ticked.includes(one)}
                testId={`written-${at}`}
                onChange={(isIn) => tick(isIn ? [...ticked, one] : ticked.filter((other) => other !== one))}
              >
                <Told one={one} />
              </CheckRow>
            ) : (
              <Told one={one} />
            )}
          </li>
        ))}
      </ul>
    </AskView>
  )
}

/** What it comes to, else its goods. */
function useSum() {
  const { itemsAndBottles } = useTexts(workTexts)
  return ({ amount, goods }: EntryMarks) => {
    if (amount !== undefined) return formatExactRupees(amount)
    // Goods of 12 and 24 bottles count as 2 items and 36 bottles. With neither amount nor goods
    // the text is empty, and Told then leaves out its bold part.
    return goods
      ? itemsAndBottles(
          goods.size,
          [...goods.values()].reduce((all, bottles) => all + bottles, 0),
        )
      : ''
  }
}

function Told({ one }: { one: WrittenEntry }) {
  const { day, at, details } = one
  const now = useApp().get(ServerClock).now()
  const dates = useTexts(dateTexts)
  const today = phoneToday(now)
  const sum = useSum()(one)
  const ofDay = day && (nearDay(dates, day, today) ?? formatDayLabel(dates, day, today))
  // A day comes before a moment, which is told only when there is no day. The Set below drops a
  // detail that would be said twice.
  const others = [...details, ofDay ?? (at && momentWithinSentence(dates, at, now))].filter(Boolean)
  return (
    <>
      {sum && <strong className={styles.sum}>{sum}</strong>}
      <span className={styles.details}>{[...new Set(others)].join(' · ')}</span>
    </>
  )
}
