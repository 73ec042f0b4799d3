/*
 * Draws the two choices that a close asks of the user: which day, and how many pages were written.
 * Both parts read the shared CloseState from `way.state` and hand on to CloseWay, which decides
 * what follows. A tap on a day or a number acts at once, while typed text only lands in the state:
 * a typed day waits for the look-up button, and a typed count for a step begun elsewhere. Without
 * `mayClose` the shortcuts disappear, but both fields stay and carry the heading's words as their
 * label.
 */
import { observer } from 'mobx-react-lite'
import { ServerClock } from '#core/server/ServerClock.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { DayField } from '#kit/dates/DayField.tsx'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { formatDayMonth, nearDay } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { CloseInput } from '../doors.ts'
import type { CloseWay } from './CloseWay.tsx'
import { soldOnSheets } from './stepWords.ts'

/**
 * Shortcuts only: a day with five pages or more goes through the field below them.
 */
const FEW_PAGES = [1, 2, 3, 4]
/**
 * Counted in digits, so 99 is the highest count that fits.
 */
const LONGEST_COUNT = 2

interface Props {
  way: CloseWay
  say: (name: string) => string
  /** Who closes no days may look all the same, and is offered nothing. */
  mayClose: boolean
}

/** The days that the chat shows, each with its sale, and any other one. */
export const DayChoice = observer(function DayChoice({ way, say, mayClose, days }: Props & Pick<CloseInput, 'days'>) {
  const t = useTexts(dateTexts)
  const today = useApp().get(ServerClock).today
  // `typeDay` is handed on detached from its object, so it has to stay bound to the state. An
  // empty `typedDay` leaves the look-up button without an action, as does a run that is still
  // busy.
  const { typedDay, typeDay, canAct, run, status } = way.state
  // The heading is left out while the status is "scope", because CloseStatus then says the same
  // words.
  return (
    <>
      {mayClose && status !== 'scope' && <strong>{say('scope')}</strong>}
      {(mayClose ? days() : []).map(({ day, records }) => (
        <Card key={day} look="v2" pad={14} testId={`close-day-${day}`} onTap={() => way.lookUp(day)}>
          <Row
            inCard
            title={[nearDay(t, day, today), formatDayMonth(t, day)].filter(Boolean).join(' · ')}
            side={<Amount text={soldOnSheets(records) ?? ''} />}
          />
        </Card>
      ))}
      <DayField
        label={say(mayClose ? 'close_date' : 'scope')}
        value={readIsoDay(typedDay)}
        disabled={run.busy}
        testId="close-date"
        onChange={typeDay}
      />
      <V2Button
        outlined
        label={say('close_lookup')}
        testId="close-lookup"
        onTap={canAct && typedDay ? () => way.lookUp() : undefined}
      />
    </>
  )
})

/** Nothing is filled in beforehand: what the user has counted is compared with what has arrived. */
export const PageCount = observer(function PageCount({ way, say, mayClose }: Props) {
  const { typedPages, typePages, canAct, status } = way.state
  return (
    <>
      {mayClose && status !== 'ready' && <strong>{say('ready')}</strong>}
      <SideBySide min={60}>
        {(mayClose ? FEW_PAGES : []).map((pages) => (
          <V2Button
            key={pages}
            outlined
            minHeight={60}
            fontSize={22}
            label={String(pages)}
            testId={`close-pages-${pages}`}
            onTap={canAct ? () => way.countPages(pages) : undefined}
          />
        ))}
      </SideBySide>
      <V2Field
        label={say(mayClose ? 'close_expected' : 'ready')}
        value={typedPages}
        keyboard="numeric"
        filter="whole"
        maxLength={LONGEST_COUNT}
        disabled={!canAct}
        testId="close-pages"
        onChange={typePages}
      />
    </>
  )
})
