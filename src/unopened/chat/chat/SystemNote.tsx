/*
 * Renders one message as an article: a header with title, ledger mark and clock time, then the
 * shared message body, then a link to the sale record the message names, where it qualifies. The
 * record isn't fetched while drawing; a tap loads it and opens its details. The header adds
 * `asking` to the title when the body reads as a slip question.
 */
import { observer } from 'mobx-react-lite'
import { showSaleDetails } from '#classic/features/sales/sale-details/screens.ts'
import { may } from '#core/access/permissions.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { nonEmptyText } from '#data/chat/chat/notices/NoticeWords.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { useGroup } from '#features/chat/chat/useGroup.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { RobotIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { MessageBody, type OlderMessageProps } from './MessageBody.tsx'
import styles from './messages.module.css'
import { readParchaQuestion } from './ParchaQuestion.ts'
import type { LedgerMark } from './words.ts'

interface Props extends OlderMessageProps {
  /** Who speaks, and how a question of his is called. */
  title: string
  asking: string
  /**
   * Left undefined, the note has neither a tone nor a badge.
   */
  mark?: LedgerMark | undefined
  photoWord: string
}

/** What the system or the accounts say, in the middle of the chat. */
export const SystemNote = observer(function SystemNote({ message, all, title, asking, mark, photoWord }: Props) {
  const { id, createdAt, body } = message
  return (
    <article className={styles.note} data-tone={mark?.tone} data-testid={`older-note-${id}`}>
      <header>
        <RobotIcon width={14} />
        <b>{readParchaQuestion(body) ? `${title} · ${asking}` : title}</b>
        {mark && <span className={styles.mark}>{mark.text}</span>}
        <time dateTime={createdAt.toISOString()}>{formatClock12h(createdAt)}</time>
      </header>
      <MessageBody message={message} all={all} photoWord={photoWord} />
      <ApprovalLink message={message} />
    </article>
  )
})

function ApprovalLink({ message: { id, metadata, body } }: { message: ChatMessage }) {
  const app = useApp()
  const group = useGroup()
  const recordId = nonEmptyText(metadata.record_id)
  // Both are needed: a record id in the metadata and the Hindi word for approval in the body. A
  // message with an id but other words gets no link.
  if (!recordId || !body.includes('मंज़ूरी')) return null
  const show = async () => {
    const answer = await dailySale(app.get(ApiClient), recordId)
    const { data } = answer
    // The request takes time. Once the group is no longer current, neither the error nor the page
    // may appear.
    if (!group.isCurrent) return
    if (!data) return snack(failureText(app.get(Bhasha), answer, 'पर्चा नहीं मिला'), { tone: 'error' })
    // The second argument is true for a record still pending, in any letter case, and a role that
    // may approve sales. Otherwise the details open with false.
    await showSaleDetails(data, data.status.toLowerCase() === 'pending' && may(group.role, 'approveSales'))
  }
  return (
    <Tap className={styles.link} testId={`manzoori-kholo-${id}`} onTap={show}>
      मंज़ूरी का पेज खोलें
    </Tap>
  )
}
