import { observer } from 'mobx-react-lite'
import { formatClock12h } from '#core/time/clockText.ts'
import { cashSumConfirmedNote } from '#data/cash/notices/cashSummary.ts'
import { cashTexts } from '#data/cash/texts/index.ts'
import { displayText } from '#data/chat/notices/displayText.ts'
import { declSummary } from '#data/day-reports/DeclChatSummary.ts'
import { dayReportNoticeTexts } from '#data/day-reports/notices/texts/index.ts'
import { OpenIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ChatMessageText } from '../ChatMessageText.tsx'
import { DeclChatCard } from '../cards/DeclChatCard.tsx'
import { V2BubblePhoto } from '../cards/V2BubblePhoto.tsx'
import { V2FileCard } from '../cards/V2FileCard.tsx'
import type { V2BubbleProps } from './BubbleProps.ts'
import { CardButtons } from './CardButtons.tsx'
import { papersOf } from './papersOf.ts'
import styles from './V2Bubble.module.css'

/** A notice of the server or the desk: what it says, and what can be done about it. */
export const SystemCard = observer(function SystemCard(props: V2BubbleProps) {
  const { message, slots = {}, role = '', quote, onOpenFile, onPhotoTap } = props
  const bhasha = useApp().get(Bhasha)
  const common = useTexts(commonTexts)
  const { id, body, actorName, createdAt, attachments } = message
  const CashCount = slots.isCashCount?.(message) ? slots.CashCountCard : undefined
  const declaration = CashCount ? undefined : declSummary(message)
  const isSummary = Boolean(CashCount ?? declaration)
  const subject = CashCount ? bhasha.of(cashTexts).cashCount : bhasha.of(dayReportNoticeTexts).dayReport
  const head = isSummary ? actorName || subject : common.appNameInCapitals
  const text = displayText(message, bhasha).trim()
  const note = cashSumConfirmedNote(message, bhasha)
  const photos = attachments.filter(({ kind, url }) => kind === 'image' && url)
  return (
    <article className={styles.card} data-testid={`v2-message-surface-${id}`}>
      <header
        className={styles.head}
        data-summary={isSummary || undefined}
        data-actor={(isSummary && actorName) || undefined}
      >
        <span data-testid={`v2-system-head-${id}`}>{head}</span>
        <time dateTime={createdAt.toISOString()}>{formatClock12h(createdAt)}</time>
      </header>
      {quote}
      {CashCount && <CashCount message={message} />}
      {declaration && <DeclChatCard summary={declaration} role={role} />}
      {!isSummary && text && <ChatMessageText text={text} />}
      {photos.map((photo, at) => (
        <div key={photo.mediaId || photo.url} className={styles.file}>
          <V2BubblePhoto attachment={photo} onTap={onPhotoTap && (() => onPhotoTap(message, at))} />
        </div>
      ))}
      {!isSummary && body.trim() && body.trim() !== text && (
        <details className={styles.original}>
          <summary>
            {bhasha.configText('message.original')}
            <OpenIcon width={18} height={18} aria-hidden="true" />
          </summary>
          <ChatMessageText text={body} size={14} testId={`v2-original-${id}`} />
        </details>
      )}
      {slots.ReportAction && <slots.ReportAction message={message} />}
      {note && (
        <p className={styles.note} data-testid={`v2-chhoti-pankti-${id}`}>
          {note}
        </p>
      )}
      <CardButtons {...props} />
      {papersOf(message).map((paper) => (
        <div key={paper.mediaId || paper.url} className={styles.file}>
          <V2FileCard compact attachment={paper} {...(onOpenFile && { onOpen: () => onOpenFile(paper) })} />
        </div>
      ))}
    </article>
  )
})
