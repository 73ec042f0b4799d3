import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { readIsoDay } from '#core/time/businessDay.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { pdfScreen } from '#features/papers/pdf/screens.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import { AmberNote } from '#kit/sales/V2BotCard.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { type CloseInput, closeReview, saleFinanceReview } from '../doors.ts'
import { CorrectionCloseEvidence } from '../evidence/CorrectionCloseEvidence.tsx'
import { saleFinanceTexts } from '../payment/texts/index.ts'
import { CloseState } from './CloseState.ts'
import { closeWords } from './closeWords.ts'

const LONGEST_COUNT = 2

/** A business day on its way to being closed: first its sale, and from there its money. */
export default observer(function CorrectionCloseReview({ close, ...input }: ScreenProps<CloseInput, ChatMessage>) {
  const app = useApp()
  const [state] = useState(() => new CloseState(app, input))
  useEffect(() => state.show(), [state])
  const say = closeWords(app.get(Bhasha), state.isFinance)
  const { cancel } = useTexts(commonTexts)
  const { notConfirmed } = useTexts(dayReportTexts)
  const { step, status, run, canAct, provenDay } = state
  const { groupId, shopId, userId, messages, openMessage } = input
  const isCurrent = state.isCurrent()
  const tap = (work: () => unknown) => (canAct ? work : undefined)

  const ask = async () => {
    const question = { title: say(`close_${step}`), text: say('close_warning'), yes: say('close_confirm'), no: cancel }
    const isSure = await confirm({ ...question, yesTestId: 'close-yes', noTestId: 'close-no' })
    if (isSure && state.step === step) await state.advance()
  }
  const showPdf = async () => {
    const file = await state.pdf()
    if (file && state.isCurrent()) await open(pdfScreen, { file, title: file.name })
  }
  return (
    <ReviewPage title={say('close_title')} shopId={shopId} onBack={() => close()}>
      <V2FormHint text={say('close_scope')} />
      {!state.isFinance && (
        <V2Field
          isDay
          label={say('close_date')}
          value={state.typedDay}
          disabled={run.busy || step !== 'lookup'}
          testId="close-date"
          onChange={state.typeDay}
        />
      )}
      <ClosedDay state={state} pages={say('close_pages')} />
      {step === 'enroll' && (
        <V2Field
          label={say('close_expected')}
          value={state.typedPages}
          keyboard="numeric"
          filter="whole"
          maxLength={LONGEST_COUNT}
          disabled={!canAct}
          testId="close-pages"
          onChange={state.typePages}
        />
      )}
      <ReviewStatus
        text={state.isAnswerLost ? notConfirmed : say(status)}
        busy={run.busy}
        tone={run.failure ? 'bad' : status === 'close_closed' ? 'good' : undefined}
        testId="close-status"
      />
      <RowsToCheck state={state} openSheet={input.openSheet} close={close} />
      {provenDay && (
        <CorrectionCloseEvidence
          key={provenDay}
          scope={{ groupId, shopId, userId, businessDay: provenDay }}
          isProven={state.isToConfirm}
          stillCurrent={state.isCurrent}
          messages={messages}
          openMessage={openMessage}
        />
      )}
      {isCurrent && step === 'lookup' && (
        <V2Button
          label={say('close_lookup')}
          testId="close-lookup"
          onTap={state.typedDay ? tap(state.lookUp) : undefined}
        />
      )}
      {isCurrent && state.isPreview && (
        <V2Button outlined label={say('reload')} testId="close-refresh" onTap={tap(state.advance)} />
      )}
      {isCurrent && state.isToConfirm && (
        <V2Button
          outlined={state.toCheck !== undefined}
          label={say(`close_${step}`)}
          testId={`close-${step}`}
          onTap={tap(ask)}
        />
      )}
      {isCurrent && step === 'closed' && !state.isFinance && <ToFinance state={state} input={input} close={close} />}
      {isCurrent && step === 'closed' && (
        <V2Button outlined label={say('close_report')} testId="close-pdf" onTap={tap(showPdf)} />
      )}
    </ReviewPage>
  )
})

interface RowsToCheckProps {
  state: CloseState
  openSheet: CloseInput['openSheet']
  close: () => void
}

/** What holds the sale up, and the way there: the rows stand in the chat, below this page. */
const RowsToCheck = observer(function RowsToCheck({ state, openSheet, close }: RowsToCheckProps) {
  const { rowsToCheck } = useTexts(saleSheetTexts)
  const { checkAndApprove } = useTexts(salesTexts)
  const { toCheck } = state
  if (!toCheck) return null
  const openRows = () => {
    close()
    openSheet?.(toCheck.id)
  }
  return (
    <>
      {toCheck.rows > 0 && <AmberNote>{rowsToCheck(toCheck.rows)}</AmberNote>}
      {openSheet && <V2Button label={checkAndApprove} testId="close-check-rows" onTap={openRows} />}
    </>
  )
})

const ClosedDay = observer(function ClosedDay({ state, pages }: { state: CloseState; pages: string }) {
  const t = useTexts(dateTexts)
  const day = readIsoDay(state.close?.businessDay)
  if (!day) return null
  const text = formatDayMonthYear(t, day)
  return state.isFinance ? (
    <strong data-testid="close-business-day">{text}</strong>
  ) : (
    <strong>{`${text} · ${state.pages} ${pages}`}</strong>
  )
})

interface ToFinanceProps {
  state: CloseState
  input: CloseInput
  close: (question: ChatMessage) => void
}

/** From a closed sale to its payment, and from there to the close of the day's money. */
const ToFinance = observer(function ToFinance({ state, input, close }: ToFinanceProps) {
  const { title } = useTexts(saleFinanceTexts)
  const { businessDay, manifestId } = state.close ?? {}
  if (!businessDay || !manifestId) return null
  const { groupId, shopId, userId } = input
  const shared = { groupId, shopId, userId, stillCurrent: state.isCurrent }
  // The question stands in the chat, below all of these pages.
  const openMessage: CloseInput['openMessage'] = async (question) => {
    const message = await input.openMessage(question)
    if (message) close(message)
    return message
  }
  const onContinue = (settled: NonNullable<CloseInput['settled']>) =>
    open(closeReview, { ...shared, messages: input.messages, openMessage, settled })
  const openFinance = () => open(saleFinanceReview, { ...shared, businessDay, manifestId, onContinue })
  return <V2Button label={title} testId="close-same-sale-finance" onTap={state.canAct ? openFinance : undefined} />
})
