/*
 * Lets the user type how many of each note there are, look through them and send the count, all in
 * a panel over the chat. One CashCountState, made with the panel, holds the draft, and the small
 * observers below read from it and redraw when it changes. The foot leads from counting to review
 * and from there to sending. A receipt goes to the GroupCount, which also borrows the panel's way
 * of leaving for as long as the panel is mounted.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { formatRupees } from '#core/money/rupees.ts'
import type { CashCountScope } from '#data/money/cash/count/CashCountScope.ts'
import { MOST_OF_A_NOTE } from '#data/money/cash/count/CountedNotes.ts'
import { NoteCounts } from '#kit/cash/NoteCounts.tsx'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { BanknotesIcon, CalendarIcon, CloseIcon, EditIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { useLayerWork } from '#kit/stack/useLayer.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import shared from '#kit/theme/shared.module.css'
import { useStill } from '#kit/touch/useStill.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './CashCountPanel.module.css'
import { CashCountState, notesShown } from './CashCountState.ts'
import { countStatus, dayAndPurpose } from './countWords.ts'
import type { GroupCount } from './GroupCount.ts'
import { pickCountDay } from './pickCountDay.ts'

/** Below this height, in pixels, the panel shows only what is needed for counting. */
const LOW = 340

interface Props {
  count: GroupCount
  scope: CashCountScope
}

interface Counting {
  state: CashCountState
}

const rupees = (amount: number) => formatRupees(amount, { paise: 'cut' })
/**
 * Taking the focus from the field closes the on-screen keyboard. The instanceof check also covers
 * null, when nothing has the focus.
 */
const dropKeyboard = () => document.activeElement instanceof HTMLElement && document.activeElement.blur()

/** Counts notes in a panel over the messages of the group that will be told of the count. */
export default observer(function CashCountPanel({ count, scope }: Props) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const { close } = useTexts(commonTexts)
  // Made for the scope of the first render. A later scope would not reach the state, so counting
  // for another one needs a new mount.
  const [state] = useState(() => new CashCountState(app, scope))
  useLayerWork(state.entered)
  // start() begins reading the kept draft and returns the function that ends its lifecycle
  // listeners, which serves the effect as cleanup.
  useEffect(() => state.start(), [state])
  // Leaving has to pass through the state, which waits for the kept draft and writes what is
  // pending. If that write fails, leave() answers false and the panel stays open, so the notes are
  // not lost.
  useEffect(() => {
    count.onLeave = async () => {
      dropKeyboard()
      if (await state.leave()) count.close()
    }
    // A GroupCount that outlives the panel would otherwise go on calling the state of a panel that
    // is gone.
    return () => {
      count.onLeave = undefined
    }
  }, [count, state])
  const send = async () => {
    dropKeyboard()
    // Without a receipt the panel stays as it is: the count was not free, not valid, not saved on
    // the phone, or not recorded.
    const receipt = await state.submit()
    if (receipt) void count.recorded(receipt, scope)
  }
  const { isLow, place } = useIsLow()
  return (
    <section
      ref={place}
      className={styles.panel}
      data-look="v2"
      data-low={isLow || undefined}
      data-testid="cash-count-embedded"
    >
      <header className={styles.head}>
        <BanknotesIcon width={24} />
        <div className={shared.rest}>
          <h2 className={styles.title}>{configText('count.title')}</h2>
          {!isLow && <p className={styles.soft}>{count.title}</p>}
        </div>
        {isLow && <Total state={state} />}
        <IconButton
          label={close}
          icon={<CloseIcon width={22} />}
          testId="cash-count-close"
          onTap={state.isLeaving ? undefined : count.leave}
        />
      </header>
      {!isLow && (
        <div className={styles.sum}>
          <Pieces state={state} />
          <Total state={state} />
        </div>
      )}
      <div className={styles.rows} data-testid="cash-count-rows">
        {state.isLoading ? <Waiting /> : <Rows state={state} />}
      </div>
      <Foot state={state} isLow={isLow} onSend={send} />
    </section>
  )
})

/** Whether the panel is low, as with the keyboard open: then the rows need the room. */
function useIsLow() {
  const place = useRef<HTMLElement>(null)
  const [isLow, setLow] = useState(false)
  useEffect(() => {
    // contentRect leaves out the padding, so the inner height decides: 339 is low, 340 is not. One
    // element is observed, hence one entry. The observer also reports once when it starts, which
    // sets the first value.
    const watcher = new ResizeObserver(([seen]) => setLow(seen!.contentRect.height < LOW))
    watcher.observe(place.current!)
    return () => watcher.disconnect()
  }, [])
  return { isLow, place }
}

/**
 * The dash means that nothing was entered. Notes entered as 0 still make the map non-empty and
 * show a sum of zero, so "not counted" and "no cash" stay apart. Taking `draft` apart in the
 * parameters happens during the render, so the observer tracks it.
 */
const Total = observer(function Total({ state: { draft } }: Counting) {
  return (
    <b className={styles.total} data-testid="cash-count-total">
      {draft.notes.size > 0 ? rupees(draft.totalRupees) : '—'}
    </b>
  )
})

const Pieces = observer(function Pieces({ state: { draft } }: Counting) {
  const { configText } = useApp().get(Bhasha)
  return (
    <p>
      {configText('count.total')}
      <span className={styles.soft}>{configText('count.total_notes', { count: draft.noteCount })}</span>
    </p>
  )
})

/**
 * During review notesShown narrows the list to the notes of the draft, and onType falls away. What
 * the user looks through is then what will be sent.
 */
const Rows = observer(function Rows({ state }: Counting) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const { configText } = bhasha
  const { draft, today, evening, isReviewing } = state
  // The day button is left out only if nothing about the day could surprise. After midnight, while
  // `evening` is still the day before, it shows even for a day count of today.
  const isUsual = draft.businessDate === today && evening === today && draft.purpose === 'day'
  return (
    <>
      {!isUsual && (
        <Button
          kind="text"
          fontSize={15}
          icon={<CalendarIcon />}
          label={dayAndPurpose(bhasha, state)}
          testId="cash-count-retained-context"
          onTap={state.isFree ? () => pickCountDay(app, state) : undefined}
        />
      )}
      <FormError text={state.hasTrouble ? countStatus(bhasha, state) : ''} isOpen testId="cash-count-error" />
      <NoteCounts
        notes={notesShown(state)}
        textOf={(note) => state.typed.get(note) ?? ''}
        onType={isReviewing ? undefined : state.type}
        maxLength={String(MOST_OF_A_NOTE).length}
        disabled={!state.isFree}
        testId="cash-note"
        rowTestId="cash-count-row"
      />
      {draft.notes.size > 0 && !draft.isValid && <p className={styles.invalid}>{configText('count.invalid')}</p>}
      <p className={styles.below}>
        {!isReviewing && (
          <Button
            kind="text"
            fontSize={15}
            label={configText('count.zero')}
            testId="cash-count-zero"
            onTap={state.isFree ? state.zeroAll : undefined}
          />
        )}
        <span>{configText('count.only_short')}</span>
      </p>
    </>
  )
})

const Foot = observer(function Foot({ state, isLow, onSend }: Counting & { isLow: boolean; onSend: () => unknown }) {
  const { configText } = useApp().get(Bhasha)
  const { isReviewing, work, isLeaving, isFree } = state
  // "Confirm count" takes the place of "Review": a second tap would send what nobody has looked through.
  const isStill = useStill([String(isReviewing)])
  // Narrower than "not free": while a draft loads or once a receipt exists, the buttons do not
  // look busy. Submit is not tied to isFree here because state.submit() checks it itself.
  const isBusy = work !== undefined || isLeaving
  // Chosen by the step, not by `work`: submit() saves before it sends, and the label reads
  // "sending" through both.
  const busyLabel = configText(isReviewing ? 'count.sending' : 'count.saving')
  // Trouble outranks height: a low panel after a connection error offers count.retry, not
  // count.send_short.
  const send = state.hasTrouble ? 'count.retry' : isLow ? 'count.send_short' : 'count.submit'
  return (
    <footer className={styles.foot}>
      {isReviewing && (
        <IconButton
          label={configText('count.edit')}
          icon={<EditIcon width={22} />}
          testId="cash-count-edit"
          onTap={isFree ? state.editAgain : undefined}
        />
      )}
      {isReviewing ? (
        <V2Button
          label={isBusy ? busyLabel : configText(send)}
          minHeight={50}
          busy={isBusy}
          testId="cash-count-submit"
          onTap={isStill ? onSend : undefined}
        />
      ) : (
        <V2Button
          label={isBusy ? busyLabel : configText(isLow ? 'count.review_short' : 'count.preview')}
          minHeight={50}
          busy={isBusy}
          testId="cash-count-review"
          onTap={
            isFree && state.draft.isValid
              ? () => {
                  // Review takes no typing, and without the keyboard the panel has more height for
                  // the rows.
                  dropKeyboard()
                  return state.review()
                }
              : undefined
          }
        />
      )}
    </footer>
  )
})
