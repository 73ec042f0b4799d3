/*
 * Shows one chat group, or links to the groups when the address names none. ChatTrial holds the
 * controller; this page draws its messages and passes typing, sending, retrying and deleting back
 * to it. A link changes the query of the address, so the page loads anew and a new ChatTrial finds
 * the id there.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { ChatGroupController } from '#data/chat/ChatGroupController.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { Button } from '#kit/controls/Button.tsx'
import { ChatTrial } from './ChatTrial.ts'
import styles from './Phone.module.css'

/** A group without its screen: what it holds, and in which state. */
export default observer(function ChatPage() {
  const [trial] = useState(() => new ChatTrial())
  const [text, setText] = useState('')
  const [files, setFiles] = useState<readonly File[]>([])
  useEffect(() => void trial.start(), [trial])
  const { chat } = trial
  // The trial sets chat in its constructor and doesn't change it later, so a mounted page stays on
  // one side of this branch. Hooks have to stay above it, because React needs the same hooks on
  // each render.
  if (!chat) {
    return (
      <main className={styles.page}>
        <p role="alert">{trial.error}</p>
        {trial.groups.map(({ id, name, unread }) => (
          <a key={id} href={`?group=${id}#Chat`}>{`${name} (${unread})`}</a>
        ))}
      </main>
    )
  }
  const send = async () => {
    // A failed send leaves text and files as they are, so the same message can be sent again;
    // trial.error then holds the reason.
    if (!(await trial.send(text, files))) return
    setText('')
    // The file input is keyed by the number of files, so going from two files back to none mounts
    // a fresh, empty input.
    setFiles([])
  }
  const typed = (value: string) => {
    setText(value)
    chat.sendTyping()
  }
  return (
    <main className={styles.page}>
      <p data-testid="chat-state">
        {chat.connected ? 'live' : 'not live'}, typing: {chat.typingNames.join(', ')}
      </p>
      {chat.hasMore && <Button kind="text" label="Older" testId="chat-older" onTap={() => chat.loadOlder()} />}
      {chat.visibleMessages.map((message) => (
        <Row key={message.clientMsgId || message.id} chat={chat} message={message} />
      ))}
      <label>
        Message
        <input data-testid="chat-text" value={text} onChange={(event) => typed(event.target.value)} />
      </label>
      <input
        key={files.length}
        type="file"
        multiple
        data-testid="chat-files"
        onChange={(event) => setFiles([...(event.target.files ?? [])])}
      />
      <p role="alert">{trial.error}</p>
      <Button label="Send" testId="chat-send" onTap={send} />
    </main>
  )
})

const Row = observer(({ chat, message }: { chat: ChatGroupController; message: ChatMessage }) => {
  const { body, hidden, sendState, clientMsgId, attachments, localMediaPaths, lastError } = message
  // May be missing for a message; the row then shows its sendState without the two counts.
  const status = chat.statusOf(message.id)
  const files = [...attachments.map(({ name }) => name), ...localMediaPaths].join(', ')
  // The sender alone isn't enough: while seq is 0, even one's own message gets no Delete button.
  const isOwn = message.seq > 0 && message.senderId === chat.me
  return (
    <div data-testid="chat-message" data-state={sendState}>
      {message.senderName}: {hidden ? '(deleted)' : body} {files} [{sendState}
      {status && ` ${status.deliveredCount}/${status.readCount}`}] {lastError}
      {sendState === 'failed' && <Button kind="text" label="Retry" onTap={() => chat.retry(clientMsgId)} />}
      {sendState === 'failed' && <Button kind="text" label="Discard" onTap={() => chat.discard(clientMsgId)} />}
      {isOwn && !hidden && <Button kind="text" label="Delete" onTap={() => chat.deleteForEveryone(message)} />}
    </div>
  )
})
