import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon } from '#kit/icons.ts'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { useStill } from '#kit/touch/useStill.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kitTexts } from '../texts/index.ts'
import styles from './PhotoTile.module.css'

interface Props {
  photo: Blob
  /** Among the others, from 1. */
  number: number
  /** What stands on it when that isn't its number alone. */
  place?: string
  testId: string
  removeTestId: string
  onView: () => unknown
  /** Without it the photo stays. */
  onRemove?: (() => unknown) | undefined
}

/** One of the photos that wait to be sent, for a list that gives it its size. */
export function PhotoTile({ photo, number, place, testId, removeTestId, onView, onRemove }: Props) {
  const t = useTexts(kitTexts)
  // When one is removed, the next one takes its place: a second tap would remove that, too.
  const isStill = useStill([`${number} ${photo.size}`])
  return (
    <li className={styles.tile} data-testid={testId}>
      <Tap className={styles.view} aria-label={t.photoNumber(number)} onTap={onView}>
        <PhotoThumb photo={photo} />
      </Tap>
      <span className={styles.place}>{place ?? number}</span>
      {onRemove && (
        <span className={styles.remove}>
          <IconButton
            label={t.removePhoto(number)}
            icon={<CloseIcon width={20} />}
            tone="var(--error)"
            testId={removeTestId}
            onTap={isStill ? onRemove : undefined}
          />
        </span>
      )}
    </li>
  )
}
