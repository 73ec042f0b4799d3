/*
 * Shows what is known of the chosen days, reading it from the `ExportState` that it is given. The
 * observers here redraw as that state changes, passing from a running count to a summary of
 * sealed, open and unknown days.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { BvCard } from '#kit/layout/Card.tsx'
import { useDates } from '#l10n/dates/dates.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { type JaanchSaar, MOST_DAYS } from './dayCheck.ts'
import type { ExportState } from './ExportState.ts'
import styles from './evidence.module.css'
import { evidenceTexts } from './texts/index.ts'

/** Which days of the range are sealed. */
export const CheckCard = observer(function CheckCard({ pack }: { pack: ExportState }) {
  return (
    <BvCard pad={0}>
      <div className={styles.check} data-testid="export-jaanch">
        <Found pack={pack} />
      </div>
    </BvCard>
  )
})

/**
 * The order matters: for an empty or too long range `load` leaves `isChecking` false, so without
 * the first two tests a summary full of zeros would be shown.
 */
const Found = observer(function Found({ pack }: { pack: ExportState }) {
  const t = useTexts(evidenceTexts)
  const { length } = pack.days
  if (length === 0) return <Line>{t.chooseDays}</Line>
  if (pack.isTooLong) {
    return <Line tone="warn">{t.tooLong(length, MOST_DAYS)}</Line>
  }
  if (pack.isChecking) return <Line tone="soft">{t.checking(pack.results.length, length)}</Line>
  return <Summary {...pack.saar} />
})

/**
 * How many open days are named. With nine open, six dates are followed by ` +3`, while `t.open`
 * still gets 9.
 */
const NAMED = 6

function Summary({ sealed, open, pages, unknown }: JaanchSaar) {
  const t = useTexts(evidenceTexts)
  const { date } = useDates()
  return (
    <>
      <Line>{t.sealed(sealed)}</Line>
      {open.length > 0 && (
        <Line tone="open">
          {t.open(open.length)}
          <small>
            {open
              .slice(0, NAMED)
              .map((day) => date(day, 'd MMM'))
              .join(', ')}
            {open.length > NAMED && ` +${open.length - NAMED}`}
          </small>
        </Line>
      )}
      <Line>{t.pages(pages)}</Line>
      {unknown > 0 && <Line tone="soft">{t.unknownDays(unknown)}</Line>}
    </>
  )
}

const Line = ({ tone, children }: { tone?: 'warn' | 'soft' | 'open'; children: ReactNode }) => (
  <p data-tone={tone}>{children}</p>
)
