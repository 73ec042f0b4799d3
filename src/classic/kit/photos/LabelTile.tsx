/*
 * Draws one named photo slot: the picture from `of.url`, or an invitation to add one, with the
 * caption under it. `of` decides the state: `isSending` lays a spinner over the frame and takes
 * away both taps, while `isVerified` adds the check mark. Retaking has its own button beside the
 * main tap, so it needs both `onRetake` and a photo that is there.
 */
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddPhotoIcon, CameraIcon, CheckIcon } from '#kit/icons.ts'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { kitTexts } from '../texts/index.ts'
import styles from './LabelTile.module.css'

interface Props {
  /** "Front", "Back". */
  name: string
  of: { readonly url: string; readonly isVerified: boolean; readonly isSending: boolean }
  /** What a tap does. */
  caption: string
  testId: string
  retakeTestId?: string
  onTap: () => unknown
  /** Where a tap does something else. */
  onRetake?: () => unknown
}

/** The photo of one side of a bottle, or the place for it. */
export function LabelTile({ name, of, caption, testId, retakeTestId, onTap, onRetake }: Props) {
  const t = useTexts(kitTexts)
  const { url, isVerified, isSending } = of
  // Used twice: where `url` is empty, and as the `error` content of the picture.
  const missing = (
    <span className={styles.missing}>
      <AddPhotoIcon width={28} />
      {t.addPhoto}
    </span>
  )
  // React writes a `false` data attribute out as "false", which a selector for its mere presence
  // would match; `undefined` leaves it off.
  return (
    <div className={styles.label} data-verified={isVerified || undefined}>
      <b>{name}</b>
      <div className={styles.frame}>
        <Tap aria-label={`${name}: ${caption}`} testId={testId} onTap={isSending ? undefined : onTap}>
          {url ? <AuthNetworkImage url={url} fit="cover" decodeWidth={400} error={missing} /> : missing}
        </Tap>
        {isVerified && (
          <span className={styles.proved}>
            <CheckIcon width={14} />
          </span>
        )}
        {onRetake && url && !isSending && (
          <Tap className={styles.retake} data-reach aria-label={t.retake(name)} testId={retakeTestId} onTap={onRetake}>
            <CameraIcon width={18} />
          </Tap>
        )}
        {isSending && (
          <span className={styles.sending} role="status">
            <Ring size={24} />
          </span>
        )}
      </div>
      <small>{caption}</small>
    </div>
  )
}
