/*
 * Draws the inside of one message for the older looks of a chat: the quote it answers, its files,
 * and then a question card, a slip question or plain words. MessageBody chooses between these from
 * the message alone, while Quote, Files and SlipQuestion take the group from useGroup and so must
 * stand inside a GroupContext. What depends on the other messages of the group, here the option
 * chosen for a slip, comes in through `all`. A hidden message ends at a short notice, and none of
 * the other parts are drawn.
 */
import { computed } from 'mobx'
import { observer } from 'mobx-react-lite'
import { type CSSProperties, type ReactNode, useMemo } from 'react'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { displayText } from '#data/chat/chat/notices/displayText.ts'
import { extractionReportLink } from '#data/desk/questions/extractionReport.ts'
import { openFile } from '#features/chat/chat/openFile.ts'
import { openGroupPhotos } from '#features/chat/chat/openGroupPhotos.ts'
import { useGroup } from '#features/chat/chat/useGroup.ts'
import { LocalPhoto } from '#kit/chat/bubble/LocalPhoto.tsx'
import { ChatMessageText } from '#kit/chat/ChatMessageText.tsx'
import { ReportAction } from '#kit/chat/cards/ReportAction.tsx'
import { V2FileCard } from '#kit/chat/cards/V2FileCard.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BlockIcon, BrokenPictureIcon, PdfIcon } from '#kit/icons.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ParchaQuestionCard } from '#unopened/kit/chat/cards/ParchaQuestionCard.tsx'
import { nameColour } from '#unopened/kit/names/nameColour.ts'
import { ChatAuthImage } from '#unopened/kit/photos/ChatAuthImage.tsx'
import styles from './messages.module.css'
import type { OlderMessages } from './OlderMessages.ts'
import { type ParchaQuestion, readParchaQuestion } from './ParchaQuestion.ts'
import { fileLine, quotedWords } from './words.ts'

export interface OlderMessageProps {
  message: ChatMessage
  /**
   * Shared between the rows of a timeline, so that what is derived from the whole list is not
   * worked out again for each message.
   */
  all: OlderMessages
}

interface Props extends OlderMessageProps {
  /** What somebody is asked, in place of the words. */
  question?: ReactNode
  /** How this look calls a photo without words. */
  photoWord: string
  /** In the last line of the words. */
  end?: ReactNode
}

/** What an older look shows of a message: what it answers, its files, and its words. */
export const MessageBody = observer(function MessageBody({ message, all, question, photoWord, end }: Props) {
  const bhasha = useApp().get(Bhasha)
  // The hook above runs for hidden messages too, so the order of hooks stays the same when a
  // message is hidden while it is on the screen.
  if (message.hidden) {
    return (
      <p className={styles.gone}>
        <BlockIcon width={15} />
        Ye message hata diya gaya
        {end}
      </p>
    )
  }
  // Ordinary words give undefined here. "Q7 · A · B" followed by the lines "1) x" and "2) y" gives
  // code Q7, the labels A and B and two options; with only one such option line the body is shown
  // as text.
  const slip = readParchaQuestion(message.body)
  const report = extractionReportLink(message)
  // As it came. Newer notices have a key in place of words.
  const text = message.body.trim() || displayText(message, bhasha).trim()
  // `end` must appear once. Plain words take it into their last line; after a question, a slip or
  // a message without words it follows by itself. The two conditions belong together: if only one
  // is changed, the time shows twice or not at all.
  return (
    <>
      {message.replyToId && <Quote message={message} photoWord={photoWord} />}
      <Files message={message} />
      {question ??
        (slip ? <SlipQuestion slip={slip} all={all} /> : text && <ChatMessageText text={text} size={15} end={end} />)}
      {(question || slip || !text) && end}
      {report !== undefined && <ReportAction messageId={message.id} link={report} />}
    </>
  )
})

const Quote = observer(function Quote({ message, photoWord }: { message: ChatMessage; photoWord: string }) {
  const group = useGroup()
  const { replyToId = '' } = message
  // Through a value of its own: else each new message would draw all answers anew.
  const quoted = useMemo(() => computed(() => group.chat.messageWithId(replyToId)), [group, replyToId]).get()
  // The message that was answered may not be found; then the answer stands without a quote. The
  // hooks are all above this return.
  if (!quoted) return null
  const { senderId, senderName } = quoted
  return (
    <Tap
      className={styles.quote}
      style={{ '--name': nameColour(senderId, senderName) } as CSSProperties}
      testId={`older-quote-${message.id || message.clientMsgId}`}
      onTap={quoted.hidden ? undefined : () => group.showMessage(quoted)}
    >
      <b>{senderName || 'Anjaan'}</b>
      <span data-lines="2">{quotedWords(quoted, photoWord)}</span>
    </Tap>
  )
})

function Files({ message }: { message: ChatMessage }) {
  const app = useApp()
  const group = useGroup()
  const { attachments, localMediaPaths } = message
  // The viewer gets a place among the photos only, not among all attachments. With a PDF, photo A
  // and photo B, a tap on B opens index 1, not 2. `filter` keeps the same objects, which is why
  // `indexOf` finds them.
  const photos = attachments.filter(({ kind }) => kind === 'image')
  return (
    <>
      {attachments.map((attachment) => {
        const id = attachment.mediaId || attachment.url
        return attachment.kind === 'image' ? (
          <Tap
            key={id}
            className={styles.photo}
            aria-label="Photo"
            testId={`older-photo-${id}`}
            onTap={() => openGroupPhotos(group, message, photos.indexOf(attachment))}
          >
            <ChatAuthImage photo={attachment} error={<BrokenPictureIcon width={34} />} />
          </Tap>
        ) : (
          <div key={id} className={styles.file}>
            <V2FileCard
              compact
              attachment={attachment}
              about={fileLine(attachment)}
              onOpen={() => openFile(app, attachment)}
            />
          </div>
        )
      })}
      {localMediaPaths.map((path) =>
        chatIsPdfPath(path) ? (
          <p key={path} className={styles.paper}>
            <PdfIcon width={24} />
            {path.slice(path.lastIndexOf('/') + 1)}
          </p>
        ) : (
          <div key={path} className={styles.photo}>
            <LocalPhoto path={path} />
          </div>
        ),
      )}
    </>
  )
}

const SlipQuestion = observer(function SlipQuestion({ slip, all }: { slip: ParchaQuestion; all: OlderMessages }) {
  const group = useGroup()
  const { noRoom } = useTexts(photoTexts)
  const { code } = slip
  // readParchaAnswer stores codes in capitals, so the lookup has to use them too. Through the
  // computed value this card is redrawn only when its own answer changes, not for each new
  // message. undefined means that nobody has chosen yet.
  const chosen = useMemo(() => computed(() => all.slipAnswers.get(code.toUpperCase())), [all, code]).get()
  // The choice is kept nowhere but in the chat: option 2 of Q12 is sent as the message "Q12 2",
  // and `slipAnswers` reads it back from the list as `chosen`. A later answer replaces an earlier
  // one. When sending is refused, the user gets a snack and the promise still settles.
  const answer = (option: number) => group.sendText(`${code} ${option}`).catch(() => snack(noRoom, { tone: 'error' }))
  return <ParchaQuestionCard question={slip} chosen={chosen} onAnswer={(option) => void answer(option)} />
})
