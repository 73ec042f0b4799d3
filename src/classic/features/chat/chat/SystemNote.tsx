/*
 * Draws a message of the system or the accounts as a note with a header, the message body and, for
 * some messages, a link to the sale it speaks of. The link loads the sale only when it is tapped,
 * and then opens its details. Whether the sale can be approved there depends on its status and on
 * the user's role in the group.
 */
import { observer } from 'mobx-react-lite'
import { may } from '#core/access/permissions.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { nonEmptyText } from '#data/chat/notices/NoticeWords.ts'
import { readParchaQuestion } from '#data/chat/ParchaQuestion.ts'
import { dailySale } from '#data/sales/dailySalesCalls.ts'
import { showSaleDetails } from '#features/sale-details/screens.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { RobotIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { useGroup } from '../useGroup.ts'
import { MessageBody, type OlderMessageProps } from './MessageBody.tsx'
import styles from './messages.module.css'
import type { LedgerMark } from './olderWords.ts'

interface Props extends OlderMessageProps {
  /** Who speaks, and how a question of his is called. */
  title: string
  asking: string
  /**
   * Its tone goes to the style sheet through `data-tone`, and its text stands beside the title.
   * Without it the note has neither.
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
        <RobotIcon width={14} height={14} aria-hidden="true" />
        <b>{readParchaQuestion(body) ? `${title} · ${asking}` : title}</b>
        {mark && <span className={styles.mark}>{mark.text}</span>}
        <time dateTime={createdAt.toISOString()}>{formatClock12h(createdAt)}</time>
      </header>
      <MessageBody message={message} all={all} photoWord={photoWord} />
      <ApprovalLink message={message} />
    </article>
  )
})

/**
 * Draws nothing unless the message names a record and its text contains the Hindi word for
 * approval.
 */
function ApprovalLink({ message: { id, metadata, body } }: { message: ChatMessage }) {
  const app = useApp()
  const group = useGroup()
  const recordId = nonEmptyText(metadata.record_id)
  // The hooks stand above this return, because React needs them to run in the same order on every
  // render.
  if (!recordId || !body.includes('मंज़ूरी')) return null
  const show = async () => {
    const { data, message } = await dailySale(app.get(ApiClient), recordId)
    // The sale may arrive after the group has stopped being the current one. Then neither the
    // error nor the details may appear.
    if (!group.isCurrent) return
    if (!data) return snack(message || 'पर्चा नहीं मिला', { tone: 'error' })
    // The second value is true only for a pending sale, in whatever case the status is written,
    // and a role that may approve sales. Others still get to see the details.
    await showSaleDetails(data, data.status.toLowerCase() === 'pending' && may(group.role, 'approveSales'))
  }
  return (
    <Tap className={styles.link} testId={`manzoori-kholo-${id}`} onTap={show}>
      मंज़ूरी का पर्दा खोलो
    </Tap>
  )
}
