import { readIsoDay } from '#core/time/businessDay.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { messageKey } from '#data/chat/notices/Notices.ts'
import { listOfObjects, nonEmptyText, objectOrEmpty } from '#data/chat/notices/NoticeWords.ts'
import { sheetMistakeTexts } from '#data/sale-sheets/mistakes/texts/index.ts'
import { saleSheetTexts } from '#data/sale-sheets/texts/index.ts'
import { salesTexts } from '#data/sales/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { ReceiptIcon } from '#kit/icons.ts'
import { formatDayMonth } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { V2BubbleProps } from './BubbleProps.ts'
import styles from './V2Bubble.module.css'

/** What can be done about a notice, for whoever may do it. */
export function CardButtons(props: V2BubbleProps) {
  const { message, onEnterBill, onOpenApproval, onSorterAction, actionTaken, canRegister = false } = props
  const recordId = nonEmptyText(message.metadata.record_id)
  const t = useTexts(salesTexts)
  return (
    <>
      {onSorterAction && !actionTaken && (
        <SorterRow message={message} canRegister={canRegister} onAction={onSorterAction} />
      )}
      {onEnterBill && <EnterBill message={message} onEnter={onEnterBill} />}
      {onOpenApproval && recordId && message.body.includes('मंज़ूरी') && (
        <Tap className={styles.approval} testId={`v2-manzoori-${message.id}`} onTap={() => onOpenApproval(recordId)}>
          {t.openApproval}
        </Tap>
      )}
    </>
  )
}

function EnterBill({ message, onEnter }: { message: ChatMessage; onEnter: NonNullable<V2BubbleProps['onEnterBill']> }) {
  const sheets = useTexts(sheetMistakeTexts)
  const dates = useTexts(dateTexts)
  const { metadata, id } = message
  const problem = listOfObjects(metadata.problems).find(({ issue_code: code }) => code === 'enter_bill')
  if (messageKey(metadata) !== 'sale_needs_correction' || !problem) return null
  const { date = objectOrEmpty(metadata.params).date ?? metadata.sale_date } = objectOrEmpty(problem.params)
  const day = readIsoDay(date)
  return (
    <div className={styles.buttons}>
      <Tap className={styles.button} testId={`v2-bill-darj-${id}`} onTap={() => onEnter(message, day)}>
        <ReceiptIcon width={18} height={18} aria-hidden="true" />
        {day ? sheets.enterBillFor(formatDayMonth(dates, day)) : sheets.enterBill}
      </Tap>
    </div>
  )
}

/** Which of the offered ways of sorting a photo make sense. */
export function sorterActions({ metadata }: ChatMessage): {
  readonly mediaId: string
  readonly actions: readonly string[]
} {
  const key = messageKey(metadata)
  const params = objectOrEmpty(metadata.params)
  const mediaId = typeof params.media_id === 'string' ? params.media_id : ''
  const offered = Array.isArray(metadata.actions) ? metadata.actions.map(String) : []
  const isStock = key === 'shop_stock_not_ready'
  if (!isStock && key !== 'photo_not_sale_sheet') return { mediaId, actions: [] }
  const isSetUp = isStock && (params.setup === 'submitted' || params.setup === 'unknown')
  const fits = (action: string) =>
    action === 'ignore' || (mediaId !== '' && (action === 'bill' || (action === 'register' && !isSetUp)))
  return { mediaId, actions: offered.filter(fits) }
}

function SorterRow({
  message,
  canRegister,
  onAction,
}: {
  message: ChatMessage
  canRegister: boolean
  onAction: NonNullable<V2BubbleProps['onSorterAction']>
}) {
  const t = useTexts(saleSheetTexts)
  const { mediaId, actions: offered } = sorterActions(message)
  const actions = offered.filter((action) => action !== 'register' || canRegister)
  const labels: Readonly<Record<string, string>> = {
    bill: t.isPurchaseBill,
    register: t.isRegisterPage,
    ignore: t.leaveIt,
  }
  if (!actions.length) return null
  return (
    <div className={styles.buttons}>
      {actions.map((action) => (
        <Tap
          key={action}
          className={action === 'ignore' ? styles.quiet : styles.button}
          testId={`v2-sorter-${action}-${message.id}`}
          onTap={() => onAction(message, action, mediaId)}
        >
          {labels[action]}
        </Tap>
      ))}
    </div>
  )
}
