/*
 * Shows the viewer's photos as a sideways row of small buttons and marks the one that is seen. A
 * tap only reports its place through `onPick`; the mark moves once the state's `at` has changed.
 * That same change makes the effect scroll the photo to the middle, so the row follows a swipe on
 * the large photo too.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'
import { Tap } from '#kit/controls/Tap.tsx'
import { BrokenPictureIcon } from '#kit/icons.ts'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './PhotoStrip.module.css'
import { keyOf, type ViewerState } from './ViewerState.ts'

/**
 * In CSS pixels. The buffer beside the visible part is four of them, 224, and pictures are decoded
 * for the real screen: at a pixel ratio of 2.6, 145.6 becomes 146.
 */
const SIDE = 56

/** All photos in small. Only those in view are loaded. */
export const PhotoStrip = observer(function PhotoStrip(props: { state: ViewerState; onPick: (at: number) => void }) {
  const { state, onPick } = props
  const { photos, at } = state
  const t = useTexts(photoTexts)
  const list = useRef<VirtualizerHandle>(null)
  useEffect(() => {
    // `at` is −1 while the seen photo has just been taken away; the row then stays where it is.
    if (at >= 0) list.current?.scrollToIndex(at, { align: 'center' })
  }, [at])
  return (
    <div className={styles.strip} data-testid="v2-photo-viewer-strip">
      <Virtualizer ref={list} item={TappableRow} horizontal itemSize={SIDE} bufferSize={SIDE * 4}>
        {photos.map((photo, place) => (
          <Tap
            key={keyOf(photo)}
            className={styles.photo}
            aria-label={t.imageOf(place + 1, photos.length)}
            aria-current={place === at || undefined}
            onTap={() => onPick(place)}
          >
            <AuthNetworkImage
              url={photo.attachment.thumbUrl || photo.attachment.url}
              fit="cover"
              decodeWidth={Math.ceil(SIDE * devicePixelRatio)}
              // No button inside a button: the large photo offers another try.
              error={<BrokenPictureIcon width={24} />}
            />
          </Tap>
        ))}
      </Virtualizer>
    </div>
  )
})
