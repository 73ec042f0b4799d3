/*
 * Connects the line for writing with the support session. The typed text and the mark of a running
 * upload are kept here, while the session belongs to the service. Text goes out through
 * `sendChat`, a picked file through `sendAttachment`.
 */
import { useState } from 'react'
import type { SupportService } from '#data/people/support/SupportService.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { pickSupportFile } from './attachments/pickSupportFile.tsx'
import { ComposerLine } from './ComposerLine.tsx'
import { supportTexts } from './texts/index.ts'

/** The line at the bottom of a session. */
export function ChatComposer({ support }: { support: SupportService }) {
  const t = useTexts(supportTexts)
  const app = useApp()
  const [text, write] = useState('')
  const [isUploading, setUploading] = useState(false)
  const send = () => {
    support.sendChat(text)
    // Emptied at once, without waiting for an answer, so the next line can be typed straight away.
    write('')
  }
  const attach = async () => {
    const file = await pickSupportFile(app)
    if (!file) return
    // While this is set, the line takes no tap for another file, so uploads from here run one at a
    // time. Writing and sending go on.
    setUploading(true)
    const isSent = await support.sendAttachment(file)
    setUploading(false)
    // Whoever has ended the session meanwhile waits for nothing.
    if (!isSent && support.session) snack(t.notUploaded, { tone: 'error', ms: 4000 })
  }
  return (
    <ComposerLine
      text={text}
      hint={t.messageAgent}
      isUploading={isUploading}
      onType={write}
      onAttach={attach}
      onSend={send}
    />
  )
}
