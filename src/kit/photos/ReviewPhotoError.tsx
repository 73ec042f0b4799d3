/*
 * Shows one of four faults, chosen by whether another try is possible and whether the box is
 * small. The box is measured when it is mounted and whenever its size changes, so the sign and the
 * words can take each other's place while it stands.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Tap } from '../controls/Tap.tsx'
import { BrokenPictureIcon, RefreshIcon } from '../icons.ts'
import { confirm } from '../stack/confirm.tsx'
import styles from './ReviewPhotoError.module.css'
import { photoTexts } from './texts/index.ts'

/**
 * In place of a photo that didn't come, or can't be shown at all when there is no `onRetry`. In a small box there is room
 * for a sign only, which asks first.
 */
export function ReviewPhotoError({ onRetry }: { onRetry?: () => void }) {
  const place = useRef<HTMLSpanElement>(null)
  const [isSmall, setIsSmall] = useState(false)
  // A layout effect measures before the browser paints, so a small box doesn't flash the long text
  // first.
  useLayoutEffect(() => {
    const box = place.current!
    // One short side is enough: 200 by 90 is small, 140 by 100 is not.
    const measure = () => setIsSmall(box.clientWidth < 140 || box.clientHeight < 100)
    measure()
    const watcher = new ResizeObserver(measure)
    watcher.observe(box)
    return () => watcher.disconnect()
  }, [])
  const { photoNotLoaded, photoBroken } = useTexts(photoTexts)
  const { retry } = useTexts(commonTexts)
  const ask = async () => {
    // Any answer but yes leaves the fault as it is. The larger button calls `onRetry` without
    // asking.
    if (await confirm({ title: photoNotLoaded, yes: retry, yesTestId: 'photo-retry-yes' })) onRetry?.()
  }
  return (
    <span ref={place} className={styles.fault} role="alert">
      {!onRetry ? (
        isSmall ? (
          <BrokenPictureIcon width={24} role="img" aria-label={photoBroken} />
        ) : (
          photoBroken
        )
      ) : isSmall ? (
        <Tap className={styles.sign} aria-label={photoNotLoaded} title={retry} testId="photo-retry-ask" onTap={ask}>
          <RefreshIcon width={24} />
        </Tap>
      ) : (
        <>
          <span>{photoNotLoaded}</span>
          <Tap className={styles.retry} testId="photo-retry" onTap={onRetry}>
            {retry}
          </Tap>
        </>
      )}
    </span>
  )
}
