/*
 * Shows the messages of one ticket, with the line to reply below. A single ThreadState serves
 * both: the screen follows it while it is mounted, and the Composer types, attaches and sends
 * through it. The half-written text is read in the Composer only, so a keystroke doesn't draw the
 * messages anew.
 */
import { observer } from 'mobx-react-lite'
import { memo, useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import type { SupportTicket, TicketMessage } from '#data/people/support/SupportTickets.ts'
import { SureDoubt } from '#kit/forms/SureDoubt.tsx'
import { useKeptEntry, useSentWork } from '#kit/forms/SureForm.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { TopBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { SupportAttachmentList } from '../attachments/SupportAttachmentList.tsx'
import { ComposerLine } from '../ComposerLine.tsx'
import chat from '../liveHelp.module.css'
import { supportTexts } from '../texts/index.ts'
import { FileTrouble } from './FileTrouble.tsx'
import { ThreadState } from './ThreadState.ts'
import styles from './tickets.module.css'
import { TicketStatus, useAgeOf } from './ticketWords.tsx'

export default observer(function TicketThreadScreen({
  id,
  subject,
  close,
}: ScreenProps<Pick<SupportTicket, 'id' | 'subject'>>) {
  const t = useTexts(supportTexts)
  const older = useTexts(olderTexts)
  const app = useApp()
  // Kept for as long as the screen is mounted, and tied to the id it was opened with.
  const [state] = useState(() => new ThreadState(app, id))
  // `follow` loads at once and returns what stops it, which the effect hands on as its clean-up.
  // Without that, the questions every ten seconds would go on after the screen is left.
  useEffect(() => state.follow(), [state])
  // Known only once the thread has loaded, hence the dash until then. The title doesn't wait: the
  // subject comes from whoever opens the screen.
  const status = state.thread.value?.status
  return (
    <Page
      ownScroll
      testId="ticket-thread"
      top={
        <TopBar
          look="older"
          title={subject}
          subtitle={status ? <TicketStatus status={status} /> : '—'}
          onBack={close}
        />
      }
      bottom={<Composer state={state} />}
    >
      <LoadView of={state.thread} failed={t.messagesNotLoaded} retry={older.tryAgain} retryTestId="thread-again">
        {({ messages }) => <Messages messages={messages} />}
      </LoadView>
    </Page>
  )
})

/**
 * `memo` works here because ThreadState keeps the same object while the status and the number of
 * messages are unchanged. The array is then the same too, and a question without news draws
 * nothing.
 */
const Messages = memo(function Messages({ messages }: { messages: readonly TicketMessage[] }) {
  const t = useTexts(supportTexts)
  const common = useTexts(commonTexts)
  const now = useNow()
  const ageOf = useAgeOf()
  if (messages.length === 0) return <StateView text={t.noMessages} />
  // `data-own` is left out for the agent's messages by undefined, as React would write false as
  // the text "false" and the attribute would be there. A message that is only a file has an empty
  // body and gets no paragraph. A missing sender is named by the side he is on.
  return (
    <div className={styles.thread}>
      <div className={chat.chat} role="log" data-testid="thread-messages">
        <div>
          {messages.map(({ isFromAgent, sender, body, attachments, sentAt }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: messages have no id, and only grow in number
            <div key={at} className={chat.bubble} data-own={!isFromAgent || undefined} data-testid="thread-line">
              <b>{sender ?? (isFromAgent ? t.support : common.you)}</b>
              {body && <p>{body}</p>}
              <SupportAttachmentList attachments={attachments} />
              <small>{ageOf(sentAt, now)}</small>
            </div>
          ))}
        </div>
      </div>
    </div>
  )
})

const Composer = observer(function Composer({ state }: { state: ThreadState }) {
  const t = useTexts(supportTexts)
  const { saving, work } = state.entry
  useSentWork(work, saving)
  useKeptEntry(state.entry)
  // Only 'refused' needs a snack. 'unknown' has its own strip below, 'saved' has emptied the
  // field, and undefined means that there were only blanks to send.
  const send = async () => {
    const end = await state.send()
    if (end === 'refused') snack(t.replyNotSent, { tone: 'error', ms: 4000 })
  }
  // The doubt strip and the composer share one `send`, so a reply settled from either also empties
  // the field and loads the thread.
  return (
    <>
      <FileTrouble of={state.upload} />
      {saving.state === 'unknown' && (
        <div className={styles.trouble}>
          <SureDoubt of={saving} look="older" onSave={send} />
        </div>
      )}
      <ComposerLine
        text={state.text}
        hint={t.reply}
        isUploading={state.upload.busy}
        isSending={saving.state === 'saving'}
        isLocked={saving.locked}
        onType={state.type}
        onAttach={state.upload.pick}
        onSend={send}
      />
    </>
  )
})
