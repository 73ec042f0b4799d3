/*
 * Lists what was shared but won't be sent, under one opening line, each entry on a line of its
 * own.
 */
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import type { SharedPayload } from '#data/chat/share-in/SharedPayload.ts'
import { InfoIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './NotComing.module.css'
import { notComingLines } from './notComingLines.ts'
import { shareInTexts } from './texts/index.ts'

/** Nobody may believe that a file has gone which hasn't. */
export function NotComing({ payload }: { payload: Pick<SharedPayload, 'unsupportedFiles' | 'skipped'> }) {
  const chat = useTexts(chatTexts)
  // The hook among the arguments runs before the early return below, so the order of hooks stays
  // the same.
  const lines = notComingLines(payload, chat, useTexts(shareInTexts))
  if (lines.length === 0) return null
  return (
    <div className={styles.notice} data-testid="share-not-coming">
      <InfoIcon width={18} />
      <p>{[chat.theseWillNotGo, ...lines].join('\n')}</p>
    </div>
  )
}
