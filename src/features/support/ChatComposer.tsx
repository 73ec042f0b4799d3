/*
 * Sends what is typed, or a picked file, to the support session. Text and upload have separate
 * state, so a line can be written and sent while a file is still on its way.
 */
import { useState } from 'react'
import type { SupportService } from '#data/support/SupportService.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddPhotoIcon, UpIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { ATTACH, NOT_UPLOADED, pickSupportFile } from './attachments/pickSupportFile.tsx'
import styles from './liveHelp.module.css'

/**
 * Serves as placeholder and as accessible name, since the field has no visible label.
 */
const HINT = 'Message the agent…'

/** The line at the bottom of a session. */
export function ChatComposer({ support }: { support: SupportService }) {
  const app = useApp()
  const [text, write] = useState('')
  const [isUploading, setUploading] = useState(false)
  // Shared by the send button and the form's submit. The field is emptied at once, without waiting
  // for an answer.
  const send = () => {
    support.sendChat(text)
    write('')
  }
  const attach = async () => {
    const file = await pickSupportFile(app)
    // Nothing was picked: the ring never appears and no message is shown.
    if (!file) return
    // Set only after picking. Until it is cleared the button has no onTap, so a second upload
    // can't start beside the first.
    setUploading(true)
    const isSent = await support.sendAttachment(file)
    setUploading(false)
    // Whoever has ended the session meanwhile waits for nothing.
    if (!isSent && support.session) snack(NOT_UPLOADED, { tone: 'error', ms: 4000 })
  }
  return (
    <form
      className={styles.composer}
      onSubmit={(event) => {
        // Enter in the field submits the form. Without this the browser would carry out the submit
        // itself and load the page anew.
        event.preventDefault()
        send()
      }}
    >
      <Tap
        className={styles.attach}
        aria-label={ATTACH}
        title={ATTACH}
        aria-busy={isUploading || undefined}
        testId="support-attach"
        onTap={isUploading ? undefined : attach}
      >
        {isUploading ? <Ring size={20} /> : <AddPhotoIcon width={24} height={24} aria-hidden="true" />}
      </Tap>
      <input
        value={text}
        placeholder={HINT}
        aria-label={HINT}
        autoComplete="off"
        enterKeyHint="send"
        data-testid="support-text"
        onChange={(event) => write(event.target.value)}
      />
      <Tap
        className={styles.send}
        aria-label="Send"
        testId="support-send"
        // The field keeps the focus, and so the keyboard stays open for the next line.
        onMouseDown={(event) => event.preventDefault()}
        onTap={send}
      >
        <UpIcon width={22} height={22} aria-hidden="true" />
      </Tap>
    </form>
  )
}
