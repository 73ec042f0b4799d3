import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddPhotoIcon, UpIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './liveHelp.module.css'
import { supportTexts } from './texts/index.ts'

interface Props {
  text: string
  hint: string
  isUploading: boolean
  isSending?: boolean
  /** What was written is on its way, and may not change. */
  isLocked?: boolean
  onType: (text: string) => void
  onAttach: () => unknown
  onSend: () => unknown
}

/** Where one writes to the support. */
export function ComposerLine({ text, hint, isUploading, isSending, isLocked, onType, onAttach, onSend }: Props) {
  // Where nobody knows whether it has arrived, what stands above says how to go on.
  const isInDoubt = isLocked && !isSending
  const t = useTexts(supportTexts)
  const common = useTexts(commonTexts)
  return (
    <form
      className={styles.composer}
      onSubmit={(event) => {
        event.preventDefault()
        if (!isInDoubt) onSend()
      }}
    >
      <Tap
        className={styles.attach}
        aria-label={t.attach}
        title={t.attach}
        aria-busy={isUploading || undefined}
        testId="support-attach"
        onTap={isUploading ? undefined : onAttach}
      >
        {isUploading ? <Ring size={20} /> : <AddPhotoIcon width={24} />}
      </Tap>
      <input
        value={text}
        placeholder={hint}
        aria-label={hint}
        autoComplete="off"
        enterKeyHint="send"
        readOnly={isLocked}
        data-testid="support-text"
        onChange={(event) => onType(event.target.value)}
      />
      <Tap
        className={styles.send}
        aria-label={common.send}
        aria-busy={isSending || undefined}
        testId="support-send"
        // The field keeps the focus, and so the keyboard stays open for the next line.
        onMouseDown={(event) => event.preventDefault()}
        onTap={isInDoubt ? undefined : onSend}
      >
        {isSending ? <Ring size={20} /> : <UpIcon width={22} />}
      </Tap>
    </form>
  )
}
