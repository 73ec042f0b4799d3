/*
 * Shows the page on which one business day is closed, first its sale and then its money. One
 * CloseWay is made for the page and holds the CloseState; the observers here draw from that state
 * and hand taps back to the way through `goOn` and `openPayment`. The step decides which choices
 * stand at the bottom, and `isFinance` decides whether the words and the closed view speak of the
 * sale or of the money. The state is shown and the way begun once the page is mounted.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { readIsoDay } from '#core/time/businessDay.ts'
import { pdfScreen } from '#features/papers/pdf/screens.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage } from '#kit/layout/ReviewPage.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBack, useIsOnTop } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayMonthYear, formatWeekday } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { amountLines, amountsOfPayment } from '../dayAmounts.ts'
import type { CloseEnd, CloseInput } from '../doors.ts'
import { CorrectionCloseEvidence } from '../evidence/CorrectionCloseEvidence.tsx'
import { saleFinanceTexts } from '../payment/texts/index.ts'
import { closedAmountTexts } from '../texts/index.ts'
import { DayChoice, PageCount } from './CloseChoices.tsx'
import type { CloseState } from './CloseState.ts'
import { CloseStatus } from './CloseStatus.tsx'
import { CloseWay } from './CloseWay.tsx'
import styles from './close.module.css'
import { closeWords } from './closeWords.ts'
import { SheetToCheck } from './SheetToCheck.tsx'
import { saleCloseTexts } from './texts/index.ts'

/** A business day on its way to being closed: first its sale, and from there its money. */
export default observer(function CorrectionCloseReview({ close, ...input }: ScreenProps<CloseInput, CloseEnd>) {
  const app = useApp()
  const isOnTop = useIsOnTop()
  const { leave = close, shopId, settled, mayClose } = input
  // The initializer runs for the first render only, so the way keeps the input and `leave` it was
  // given then. Building it on each render would lose the step already reached.
  const [way] = useState(() => new CloseWay(app, input, { isOnTop, leave }))
  const { state, proving } = way
  // Effects run in the order they are written: the state is shown before the way begins. What
  // `show()` and `begin()` return goes to React as the cleanup.
  useEffect(() => state.show(), [state])
  useEffect(() => way.begin(), [way])
  // Worked out on each render, because the same name changes its meaning once the state turns from
  // sale to money. `close_scope`, for one, has its own text for a sale and falls back to the
  // configured one for money.
  const say = closeWords(app.get(Bhasha), state.isFinance)
  const { title: toPayment } = useTexts(saleFinanceTexts)
  const { step, canAct } = state
  const isCurrent = state.isCurrent()
  // The step 'closed' is reached by the sale and by the money. After the sale `isFinance` is still
  // false, and the page offers the payment instead of ending.
  const isAllClosed = state.isFinance && step === 'closed'
  // Once all is closed, going back tells the opener 'closed'. Before that the page's back button
  // calls `close()` without a result.
  const goBack = isAllClosed ? () => leave('closed') : undefined
  useBack(goBack)
  const showPdf = async () => {
    const file = await state.pdf()
    // Making the PDF takes a while, so the state is asked again after the wait: a file that comes
    // too late isn't opened, and neither is a missing one.
    if (file && state.isCurrent()) await open(pdfScreen, { file, title: file.name })
  }
  // The `key` on the choices makes React build them anew at each step, so nothing typed or held in
  // one step's controls carries over to the next. A button whose `onTap` is undefined stays in its
  // place without an action. The confirming button goes by `canGoOn`, the others here by `canAct`,
  // and it is only outlined while a sheet is still to be checked.
  return (
    <ReviewPage title={say('close_title')} shopId={shopId} onBack={goBack ?? (() => close())}>
      <V2FormHint text={say('close_scope')} />
      {isAllClosed ? (
        <AllClosed state={state} settled={settled} />
      ) : (
        <ClosedDay state={state} pages={say('close_pages')} />
      )}
      <CloseStatus
        state={state}
        isOthers={proving?.evidence.isOthers ?? false}
        say={say}
        mayClose={mayClose}
        answered={input.answered}
      />
      {mayClose && <SheetToCheck state={state} days={input.days} openSheet={input.openSheet} close={close} />}
      {proving && state.provenDay && (
        <CorrectionCloseEvidence
          proving={proving}
          isProven={state.isToConfirm}
          onMore={() => step === 'source_preview' && way.goOn()}
        />
      )}
      <div key={step} className={styles.choices}>
        {isCurrent && step === 'lookup' && <DayChoice way={way} say={say} mayClose={mayClose} days={input.days} />}
        {isCurrent && step === 'enroll' && !state.hasNoPages && <PageCount way={way} say={say} mayClose={mayClose} />}
        {isCurrent && state.isPreview && (
          <V2Button outlined label={say('reload')} testId="close-refresh" onTap={canAct ? way.goOn : undefined} />
        )}
        {isCurrent && state.isToConfirm && (
          <V2Button
            outlined={state.toCheck !== undefined}
            label={say(`close_${step}`)}
            testId={`close-${step}`}
            onTap={state.canGoOn ? way.goOn : undefined}
          />
        )}
        {isCurrent && step === 'closed' && !state.isFinance && (
          <V2Button label={toPayment} testId="close-same-sale-finance" onTap={canAct ? way.openPayment : undefined} />
        )}
        {isCurrent && step === 'closed' && (
          <V2Button outlined label={say('close_report')} testId="close-pdf" onTap={canAct ? showPdf : undefined} />
        )}
      </div>
    </ReviewPage>
  )
})

/**
 * A sale's day carries its page count: 1 takes the singular text, 3 becomes "3" and the configured
 * word. Nothing is drawn until the business day can be read.
 */
const ClosedDay = observer(function ClosedDay({ state, pages }: { state: CloseState; pages: string }) {
  const t = useTexts(dateTexts)
  const { pages: count } = useTexts(saleCloseTexts)
  const day = readIsoDay(state.close?.businessDay)
  if (!day) return null
  const text = formatDayMonthYear(t, day)
  return state.isFinance ? (
    <strong data-testid="close-business-day">{text}</strong>
  ) : (
    // The configured word is that of many.
    <strong>{`${text} · ${state.pages === 1 ? count(1) : `${state.pages} ${pages}`}`}</strong>
  )
})

/** The sale as well as its money: only then is the day closed. */
const AllClosed = observer(function AllClosed({ state, settled }: { state: CloseState } & Pick<CloseInput, 'settled'>) {
  const t = useTexts(dateTexts)
  const { allClosed } = useTexts(saleCloseTexts)
  const amounts = useTexts(closedAmountTexts)
  const day = readIsoDay(state.close?.businessDay)
  // Without `settled` the heading stands alone. A payment names cash and UPI but no expenses, so
  // there are two lines at most; 6000 in `written_upi_cents` is shown as 60 rupees.
  return (
    day && (
      <section className={styles.closed} data-testid="close-all-closed">
        <h2>{allClosed(formatWeekday(t, day))}</h2>
        {/* Their sum is less than the sale as soon as something was sold on credit. */}
        {settled && amountLines(amounts, amountsOfPayment(settled)).map((line) => <strong key={line}>{line}</strong>)}
      </section>
    )
  )
})
