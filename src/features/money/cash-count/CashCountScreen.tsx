/*
 * Offers the same count as a full page, where the day and purpose can be set and the notes are
 * typed in a separate sheet. Count owns one CashCountState; Details and Foot read it and send
 * their changes back through it. The sheet's answer becomes the new notes of the draft, which is
 * saved on the phone before it can be sent. Once there is a receipt, the page shows it and hides
 * the buttons that edit or send.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import type { CashCountReceipt } from '#data/money/cash/count/CashCountReceipt.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CalendarIcon } from '#kit/icons.ts'
import { V2FormHint, V2FormSection } from '#kit/layout/FormText.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBack } from '#kit/stack/useLayer.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { useStill } from '#kit/touch/useStill.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './CashCountScreen.module.css'
import { CashCountState } from './CashCountState.ts'
import { countStatus, dayAndPurpose, dayOfCount, isOfLastNight, pastMidnight } from './countWords.ts'
import type { CashCountInput } from './doors.ts'
import { pickCountDay } from './pickCountDay.ts'
import { cashDetailsSheet } from './screens.ts'

type Props = ScreenProps<CashCountInput, CashCountReceipt>

const Count = observer(function Count({ scope, title, day, close }: Props) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  // A given day is where the new draft starts; without one it is the server's evening. Both props
  // are read on the first render only.
  const [state] = useState(() => new CashCountState(app, scope, day))
  useEffect(() => state.start(), [state])
  // The page closes only after the pending draft is written. The opener gets the receipt at this
  // point, not at the moment of sending, and undefined if the count was never recorded.
  const leave = async () => {
    if (await state.leave()) close(state.receipt)
  }
  // The layer and the page's back button get the same function, so neither way out skips the save.
  useBack(leave)
  return (
    <V2Page
      work={state.entered}
      pad="12px 16px"
      title={configText('count.title')}
      subtitle={title}
      onBack={() => void leave()}
      bottom={<Foot state={state} title={title} />}
    >
      <V2FormHint text={configText('count.only')} />
      {state.isLoading ? <Waiting /> : <Details state={state} />}
    </V2Page>
  )
})

export default Count

/**
 * A receipt ends isFree for good, so the day and purpose stay readable but can no longer be
 * changed.
 */
const Details = observer(function Details({ state }: { state: CashCountState }) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const { configText } = bhasha
  const { date } = useDates()
  const { draft, receipt, isFree } = state
  return (
    <>
      {isOfLastNight(state) && <V2FormHint text={pastMidnight(bhasha, state)} />}
      <V2Button
        outlined
        icon={<CalendarIcon />}
        label={dayOfCount(bhasha, draft)}
        testId="cash-count-date"
        onTap={isFree ? () => pickCountDay(app, state) : undefined}
      />
      <fieldset className={styles.purpose} disabled={!isFree}>
        <ChoiceChips
          look="form"
          value={draft.purpose}
          items={[
            { value: 'day', label: configText('count.day'), testId: 'cash-count-day' },
            { value: 'night', label: configText('count.night'), testId: 'cash-count-night' },
          ]}
          onPick={(purpose) => state.change({ purpose })}
        />
      </fieldset>
      {!receipt && (
        <V2Button
          outlined
          label={configText('count.zero')}
          testId="cash-count-zero"
          onTap={isFree ? state.zeroAll : undefined}
        />
      )}
      <p className={styles.soft}>{configText('count.time')}</p>
      {draft.notes.size > 0 && <V2FormSection title={configText('count.preview')} />}
      {[...draft.notes].map(([note, count]) => (
        <p key={note} className={styles.line} data-testid={`cash-count-row-${note}`}>
          <span>
            ₹{note} × {count}
          </span>
          <span>{formatPaiseRupees(note * count)}</span>
        </p>
      ))}
      {draft.notes.size > 0 && !draft.isValid && <p className={styles.invalid}>{configText('count.invalid')}</p>}
      {receipt && (
        <div className={styles.receipt}>
          <p>
            {configText('count.receipt')}: {receipt.receiptId}
          </p>
          <p>
            {configText('count.recorded_at')}: {date(receipt.recordedAt, 'yyyy-MM-dd HH:mm:ss.SSS')}
          </p>
        </div>
      )}
    </>
  )
})

/**
 * There is no review step here: the sum above the button is what the user confirms. Submit needs a
 * valid draft, and state.submit() itself refuses while other work is going on.
 */
const Foot = observer(function Foot({ state, title }: { state: CashCountState; title: string }) {
  const bhasha = useApp().get(Bhasha)
  const { configText } = bhasha
  const { draft, receipt, isFree, work, isLeaving } = state
  // «Done» of the notes lies over «Confirm count»: a second tap would send a sum that nobody has looked at.
  const isStill = useStill([String(draft.totalRupees)])
  // Zeros must survive the trip through the sheet, or a count of "no cash" would come back empty
  // and read as not counted.
  const count = async () => {
    const counted = await open(cashDetailsSheet, {
      initialDenominations: draft.notes,
      preserveExplicitZero: true,
      contextLabel: `${title}\n${dayAndPurpose(bhasha, state)}`,
    })
    // Closing the sheet without applying answers undefined and leaves the draft alone. An answer
    // replaces the whole set, so a note cleared in the sheet disappears from the draft. change()
    // writes at once instead of waiting for the typing pause, and does nothing if the state is no
    // longer free.
    if (counted) await state.change({ notes: counted.denominations })
  }
  return (
    <PageFoot>
      <p className={styles.total} data-testid="cash-count-total">
        {configText('count.total')}: {draft.notes.size > 0 ? <b>{formatPaiseRupees(draft.totalRupees)}</b> : '—'}
      </p>
      <p
        className={styles.status}
        role="status"
        data-trouble={state.hasTrouble || undefined}
        data-saved={receipt ? '' : undefined}
        data-testid={receipt ? 'cash-count-saved' : 'cash-count-status'}
      >
        {countStatus(bhasha, state)}
      </p>
      {!receipt && (
        <>
          <V2Button
            outlined={draft.notes.size > 0}
            label={configText('count.edit')}
            minHeight={50}
            testId="cash-count-edit"
            onTap={isFree ? count : undefined}
          />
          <V2Button
            label={configText('count.submit')}
            minHeight={54}
            busy={work !== undefined || isLeaving}
            testId="cash-count-submit"
            onTap={draft.isValid && isStill ? state.submit : undefined}
          />
        </>
      )}
    </PageFoot>
  )
})
