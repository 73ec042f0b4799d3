import { Tap } from '#kit/controls/Tap.tsx'
import { CalendarIcon } from '#kit/icons.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './SaleTotals.module.css'

interface Props {
  date: string
  note?: string | undefined
  dateTestId?: string
  changeTestId?: string
  /** Without it the day stays. */
  onChange: (() => unknown) | undefined
}

/** The day that something is declared for, and the way to another one. */
export function DeclDateRow({ date, note, dateTestId, changeTestId, onChange }: Props) {
  const { changeDate } = useTexts(dateTexts)
  return (
    <div className={styles.date}>
      <p>
        <b data-testid={dateTestId}>{date}</b>
        {note && <small>{note}</small>}
      </p>
      <Tap testId={changeTestId} onTap={onChange}>
        <CalendarIcon width={20} />
        {changeDate}
      </Tap>
    </div>
  )
}
