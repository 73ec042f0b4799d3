/*
 * Draws the writing area of the older chats: faults, the message being answered, the text field
 * and the buttons. It keeps no state of its own; the words and the busy mark live in the group's
 * `composer`, the answered message in `reply`, and photos go through `files`. Each change of the
 * field is written to the composer and then reported to the chat as typing. Whether `photoLabel`
 * is given decides where photos are picked and what the round button does without words.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties, KeyboardEvent } from 'react'
import { useGroup } from '#features/chat/chat/useGroup.ts'
import { ComposerFaults } from '#features/chat/chat/writing/ComposerFaults.tsx'
import { useComposerField } from '#features/chat/chat/writing/useComposerField.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AttachIcon, CameraIcon, CloseIcon, SendIcon } from '#kit/icons.ts'
import { nameColour } from '#unopened/kit/names/nameColour.ts'
import styles from './OlderComposer.module.css'
import { quotedWords } from './words.ts'

interface Props {
  hint: string
  /** How this look calls a photo without words. */
  photoWord: string
  /** Of the large button for photos. Without it a small one stands in the field. */
  photoLabel?: string
}

/** Keys on glass have no place of their own on a keyboard. There Enter writes a new line. */
const isRealKey = ({ code }: KeyboardEvent) => code.endsWith('Enter') && matchMedia('(any-pointer: fine)').matches

/** What one writes with in the older chats. */
export const OlderComposer = observer(function OlderComposer({ hint, photoWord, photoLabel }: Props) {
  const { composer, files, chat } = useGroup()
  const field = useComposerField(composer)
  const { text, hasText, busy } = composer
  const attach = () => files.attach()
  const write = (text: string) => {
    composer.write(text)
    chat.sendTyping()
  }
  const send = () => void composer.send()
  const press = (event: KeyboardEvent) => {
    // Enter sends only when nothing speaks against it: Shift+Enter makes a new line, an Enter
    // during composition belongs to the input method, and isRealKey asks for a physical key and a
    // fine pointer. In all other cases the field handles the key itself.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing || !isRealKey(event)) return
    // Without this the field would also put a line break into the text that is being sent.
    event.preventDefault()
    send()
  }
  // One button has two jobs. Without words and without a separate photo button it picks a photo;
  // as soon as there are words it sends them.
  const isPhoto = !hasText && !photoLabel
  const label = isPhoto ? 'Photo bhejo' : 'Bhejo'
  // undefined leaves the button without an action: while the composer is busy with words, or when
  // there are no words and photos have their own button.
  const onTap = isPhoto ? attach : hasText && !busy ? send : undefined
  return (
    <div className={styles.area}>
      <ComposerFaults />
      <Answered photoWord={photoWord} />
      <div className={styles.line}>
        {photoLabel && (
          <Tap className={styles.photo} testId="photo-dalo" onTap={attach}>
            <CameraIcon width={22} />
            {photoLabel}
          </Tap>
        )}
        <div className={styles.box}>
          {!photoLabel && (
            <IconButton
              label="Photo ya PDF bhejo"
              icon={<AttachIcon width={21} />}
              testId="older-attach"
              onTap={attach}
            />
          )}
          <textarea
            ref={field}
            value={text}
            rows={1}
            placeholder={hint}
            aria-label={hint}
            autoCapitalize="sentences"
            data-testid="older-write"
            onChange={(event) => write(event.target.value)}
            onKeyDown={press}
          />
        </div>
        <Tap
          className={styles.send}
          aria-label={label}
          title={label}
          aria-busy={busy || undefined}
          testId="bhejo"
          // The field keeps the focus, and so the keyboard stays open for the next message.
          onMouseDown={(event) => event.preventDefault()}
          onTap={onTap}
        >
          {isPhoto ? <CameraIcon width={22} /> : <SendIcon width={22} />}
        </Tap>
      </div>
    </div>
  )
})

/** The message that the next one answers. */
const Answered = observer(function Answered({ photoWord }: { photoWord: string }) {
  const { reply } = useGroup()
  const { message } = reply
  // Nothing is being answered, so the strip takes no room above the field.
  if (!message) return null
  const { senderId, senderName } = message
  return (
    <div className={styles.answered} style={{ '--name': nameColour(senderId, senderName) } as CSSProperties}>
      <p>
        <b>{senderName || 'Anjaan'}</b>
        <span>{quotedWords(message, photoWord)}</span>
      </p>
      <IconButton label="Reply hatao" icon={<CloseIcon width={20} />} testId="older-reply-cancel" onTap={reply.clear} />
    </div>
  )
})
