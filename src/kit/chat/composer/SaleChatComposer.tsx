import type { Ref } from 'react'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CameraIcon, PlusIcon, UpIcon } from '#kit/icons.ts'
import { useStill } from '#kit/touch/useStill.ts'
import styles from './SaleChatComposer.module.css'

interface Props {
  text: string
  onWrite: (text: string) => void
  /** What stands in the empty field. */
  hint: string
  sendLabel: string
  onSend: () => unknown
  /** The text is just being taken. */
  busy: boolean
  /** Without it there is no such button. */
  attach?: { readonly label: string; readonly onTap: () => unknown } | undefined
  camera?: { readonly label: string; readonly onTap: () => unknown } | undefined
  ref?: Ref<HTMLTextAreaElement>
}

/** The line at the bottom of a chat: a field that grows with its text, and the button that sends it. */
export function SaleChatComposer({ text, onWrite, hint, sendLabel, onSend, busy, attach, camera, ref }: Props) {
  const hasText = text.trim() !== ''
  // A second tap on "Send" would open the camera that takes its place.
  const isStill = useStill([String(hasText)])
  return (
    <div className={styles.row}>
      {attach && (
        <Tap
          className={styles.side}
          aria-label={attach.label}
          title={attach.label}
          testId="v2-photo"
          onTap={busy ? undefined : attach.onTap}
        >
          <PlusIcon width={28} />
        </Tap>
      )}
      <div className={styles.box}>
        <textarea
          ref={ref}
          className={styles.field}
          value={text}
          rows={2}
          placeholder={hint}
          aria-label={hint}
          autoCapitalize="sentences"
          enterKeyHint="enter"
          data-testid="v2-likhiye"
          onChange={(event) => onWrite(event.target.value)}
        />
      </div>
      {busy || hasText || !isStill || !camera ? (
        <Tap
          className={styles.send}
          aria-label={sendLabel}
          title={sendLabel}
          aria-busy={busy || undefined}
          testId="v2-bhejo"
          // The field keeps the focus, and so the keyboard stays open for the next message.
          onMouseDown={(event) => event.preventDefault()}
          onTap={busy || !hasText ? undefined : onSend}
        >
          {busy ? <Ring size={20} /> : <UpIcon width={23} />}
        </Tap>
      ) : (
        <Tap
          className={styles.side}
          aria-label={camera.label}
          title={camera.label}
          testId="v2-camera"
          onTap={camera.onTap}
        >
          <CameraIcon width={26} />
        </Tap>
      )}
    </div>
  )
}
