/*
 * Puts the state of a close into one line of text with a tone. Several reasons can hold at once,
 * so `text` tries them from the most specific to the plain word for `status`, and the first that
 * fits wins. The tone is worked out separately from the same values.
 */
import { observer } from 'mobx-react-lite'
import { readIsoDay } from '#core/time/businessDay.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { toolTexts } from '#features/tools/screens.ts'
import { ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import { formatWeekday } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { CloseInput } from '../doors.ts'
import { nightTexts } from '../night/texts/index.ts'
import type { CloseState } from './CloseState.ts'
import { saleCloseTexts } from './texts/index.ts'

interface Props extends Pick<CloseInput, 'mayClose' | 'answered'> {
  state: CloseState
  /** Somebody else has written the night, and only he can prove it. */
  isOthers: boolean
  say: (name: string) => string
}

/** Where the close stands, or what is asked now. */
export const CloseStatus = observer(function CloseStatus({ state, isOthers, say, mayClose, answered }: Props) {
  const t = useTexts(saleCloseTexts)
  const { notConfirmed } = useTexts(dayReportTexts)
  const { others } = useTexts(nightTexts)
  const { moreTools } = useTexts(toolTexts)
  const dates = useTexts(dateTexts)
  const { status, step, run, pages, wrongPages, isForbidden, isAnswerLost, isMakingPdf } = state
  // A failure hides the closed day, so that what went wrong is said instead.
  const closedDay = state.isDayClosed && !run.failure ? readIsoDay(state.close?.businessDay) : undefined
  // The first look at a day's money always ends so: what proves it is asked next.
  const isUnproven = status === 'held' && step === 'source_preview'
  // The order matters: after a count of 3 against 4 pages the status is "held" too, but the line
  // names both numbers because `wrongPages` is asked first.
  const text = () => {
    if (closedDay) return t.allClosed(formatWeekday(dates, closedDay))
    if (isForbidden || (!mayClose && !run.failure)) return t.whoCloses
    if (isAnswerLost) return notConfirmed
    if (isMakingPdf) return t.makingPdf
    if (state.hasNoPages) return state.mayHaveSheet ? t.noPages : `${t.noPages} ${t.photographFirst(moreTools)}`
    if (wrongPages !== undefined) return t.otherPages(pages, wrongPages)
    if (isUnproven && isOthers) return others
    if (isUnproven) return answered ? t.deskLooks : t.proofsMissing
    return say(status)
  }
  // A refusal at "source_preview" is an expected stop and gets no bad tone; the same "held" at
  // "execute" does. Without a failure, "held" is bad only for somebody who may close a day that is
  // still open.
  const isBad = run.failure ? !isUnproven : status === 'held' && mayClose && !closedDay
  const tone = isBad ? 'bad' : closedDay || status === 'close_closed' ? 'good' : undefined
  return <ReviewStatus text={text()} busy={run.busy} tone={tone} testId="close-status" />
})
