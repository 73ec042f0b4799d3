/*
 * Puts a button under a message whose problems include a missing bill, and names the bill's day on
 * it if that can be read.
 */
import { businessToday, readIsoDay } from '#core/time/businessDay.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { listOfObjects, objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'
import { sheetMistakeTexts } from '#data/sales/sale-sheets/mistakes/texts/index.ts'
import { CardButton, CardButtons } from '#kit/chat/bubble/CardButtons.tsx'
import { ReceiptIcon } from '#kit/icons.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'

/** For a sheet that shows goods of which there is no bill yet. */
export function EnterBill({ message, onEnter }: { message: ChatMessage; onEnter: () => void }) {
  const t = useTexts(sheetMistakeTexts)
  const dates = useTexts(dateTexts)
  const { metadata, id, createdAt } = message
  // Only the first problem with this code counts; without one the message gets no button.
  const problem = listOfObjects(metadata.problems).find(({ issue_code: code }) => code === 'enter_bill')
  if (!problem) return null
  // The problem's own date comes first, then the one in the message's params, then sale_date. The
  // default stands in only for undefined, so a null in the problem isn't replaced.
  const { date = objectOrEmpty(metadata.params).date ?? metadata.sale_date } = objectOrEmpty(problem.params)
  const day = readIsoDay(date)
  // The day is worded as seen from the message's own creation, not from the moment of drawing.
  const label = day ? t.enterBillFor(formatDayLabel(dates, day, businessToday(createdAt))) : t.enterBill
  return (
    <CardButtons>
      <CardButton Icon={ReceiptIcon} label={label} testId={`v2-bill-darj-${id}`} onTap={onEnter} />
    </CardButtons>
  )
}
