/*
 * Draws one row of a record group, either as a SystemNote with a ledger mark or as a box with the
 * sender beside it. Unlike the classic bubble, it names the sender on each message of somebody
 * else, not only at the start of a run. The content comes from MessageBody, and the time stands
 * under the box.
 */
import { observer } from 'mobx-react-lite'
import { isSystemLike } from '#data/chat/chat/notices/isSystemLike.ts'
import { piecesOf } from '#features/chat/chat/piecesOf.ts'
import { useGroup } from '#features/chat/chat/useGroup.ts'
import { isMine } from '#kit/chat/bubble/BubbleProps.ts'
import { useApp } from '#l10n/useApp.ts'
import { BvAvatar } from '#unopened/kit/names/BvAvatar.tsx'
import { MessageBody, type OlderMessageProps } from './MessageBody.tsx'
import { isBarePhoto } from './MessageBubble.tsx'
import { MessageFrame } from './MessageFrame.tsx'
import { MessageMeta } from './MessageMeta.tsx'
import { recordMenu } from './menu.tsx'
import styles from './messages.module.css'
import { readParchaAnswer } from './ParchaQuestion.ts'
import { SystemNote } from './SystemNote.tsx'
import { ledgerMark } from './words.ts'

/** A message of a record group. */
export const RecordMessage = observer(function RecordMessage({ message, all }: OlderMessageProps) {
  const app = useApp()
  const group = useGroup()
  // A hidden message isn't taken apart at all, so it can have neither a card nor a question.
  const { isQuestion, card } = message.hidden ? {} : piecesOf(message, group, app)
  const question = isQuestion ? card : undefined
  const { hidden, senderName, body, kind } = message
  if (!hidden && !question && isSystemLike(message)) {
    return (
      <MessageFrame message={message} menu={recordMenu}>
        <SystemNote message={message} all={all} title="बही" asking="सवाल" mark={ledgerMark(body)} photoWord="parcha" />
      </MessageFrame>
    )
  }
  const mine = isMine(message, group.me)
  // An answer to a slip counts as a decision by its words alone: "Q12 2" gets the lead "Faisla"
  // before its time, just like a message of kind 'decision'.
  const isDecision = !hidden && (kind === 'decision' || readParchaAnswer(body) !== undefined)
  // MessageBody gets no `end` here, since MessageMeta is drawn outside the box; passing it too
  // would show the time twice.
  return (
    <MessageFrame message={message} menu={recordMenu}>
      <div className={styles.record} data-mine={mine || undefined}>
        {!mine && <BvAvatar name={senderName || '?'} diameter={28} />}
        <div>
          {!mine && !hidden && <p className={styles.sender}>{senderName || 'Anjaan'}</p>}
          <article className={styles.box} data-bare={isBarePhoto(message) || undefined}>
            <MessageBody message={message} all={all} question={question} photoWord="parcha" />
          </article>
          <MessageMeta message={message} lead={isDecision ? 'Faisla' : undefined} />
        </div>
      </div>
    </MessageFrame>
  )
})
