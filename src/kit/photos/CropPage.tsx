/*
 * Lets somebody turn a photo and pick a part of it, then closes with that part as a new photo. The
 * worker does the same job twice: `useReduced` has it make a small turned copy to look at, and
 * `cut` has it take the chosen area from the full photo. The area is kept in percent of the turned
 * picture, which is why it fits both sizes. Each newly loaded copy sets the crop afresh, as a turn
 * swaps the sides.
 */
import { useEffect, useState } from 'react'
import ReactCrop, { centerCrop, makeAspectCrop, type PercentCrop } from 'react-image-crop'
import 'react-image-crop/dist/ReactCrop.css'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button } from '../controls/Button.tsx'
import { ChoiceChips } from '../controls/ChoiceChips.tsx'
import { Ring } from '../controls/Ring.tsx'
import { Tap } from '../controls/Tap.tsx'
import { CloseIcon, CropIcon } from '../icons.ts'
import type { ScreenProps } from '../stack/Door.ts'
import { snack } from '../stack/snack.ts'
import { useBusy } from '../stack/useLayer.ts'
import styles from './CropPage.module.css'
import { photoTexts } from './texts/index.ts'

export interface CropPageProps {
  readonly photo: Blob
  readonly title?: string
  /** Of the result, in pixels: never more than the photo has. */
  readonly longSide?: number
  readonly maxWidth?: number
  readonly quality?: number
  /** Begins with a square in place of the whole photo. */
  readonly square?: boolean
}

/**
 * The keys are the type, the order of the chips and their test ids, and all but `free` are their
 * own label. `undefined` leaves the sides of the crop independent of each other.
 */
const SHAPES = { free: undefined, '1:1': 1, '3:2': 3 / 2, '4:3': 4 / 3, '16:9': 16 / 9 } as const
type Shape = keyof typeof SHAPES

/**
 * Only for the copy on the screen; the result follows `longSide` and `maxWidth`.
 */
const SHOWN_SIDE = 1600
const EVERYTHING: PercentCrop = { unit: '%', x: 0, y: 0, width: 100, height: 100 }

/** Shows a reduced copy; what is cut out comes from the photo itself. */
export default function CropPage({ photo, title, close, ...props }: ScreenProps<CropPageProps, Blob>) {
  const { longSide = 16_384, maxWidth, quality = 95, square = false } = props
  const t = useTexts(photoTexts)
  const common = useTexts(commonTexts)
  const worker = useApp().get(PhotoWorker)
  // Runs from 0 to 3 and round again. The copy and the final cut get the same number, or the area
  // would lie elsewhere in the result.
  const [turns, setTurns] = useState(0)
  const [shape, setShape] = useState<Shape>(square ? '1:1' : 'free')
  const [crop, setCrop] = useState(EVERYTHING)
  const [size, setSize] = useState<{ width: number; height: number }>()
  const [isCutting, setIsCutting] = useState(false)
  useBusy(isCutting)
  const { address, isUnreadable } = useReduced(photo, turns)
  // The size comes as an argument when a picture has just loaded, since the `size` of this drawing
  // is still the former one. Before any picture has loaded a square stands in for it, and the
  // loading then sets the crop right.
  const reshape = (next: Shape, { width, height } = size ?? { width: 1, height: 1 }) => {
    const aspect = SHAPES[next]
    // The side that runs out first is filled. For 1:1 on a copy of 1600 by 1200, 1.33 is more than
    // 1, so the height is 100% and the width 75%; centred, the crop begins at x = 12.5%.
    const largest = (ratio: number) =>
      width / height > ratio
        ? makeAspectCrop({ unit: '%', height: 100 }, ratio, width, height)
        : makeAspectCrop({ unit: '%', width: 100 }, ratio, width, height)
    setCrop(aspect ? (centerCrop(largest(aspect), width, height) as PercentCrop) : EVERYTHING)
  }
  const cut = async () => {
    setIsCutting(true)
    // The worker takes shares of the whole, not percent: the square above becomes x 0.125, y 0,
    // width 0.75 and height 1.
    const area = { x: crop.x / 100, y: crop.y / 100, width: crop.width / 100, height: crop.height / 100 }
    // A failure becomes `undefined`, so the busy state ends either way, and the page stays open
    // with the crop as it was.
    const result = await worker.run('cut', photo, { turns, area, longSide, maxWidth, quality }).catch(() => undefined)
    setIsCutting(false)
    if (result) close(result)
    else snack(t.notRead, { tone: 'error' })
  }
  return (
    <main className={styles.page}>
      <header className={styles.bar}>
        <Tap className={styles.icon} aria-label={common.cancel} testId="crop-cancel" onTap={close}>
          <CloseIcon width={26} />
        </Tap>
        <h1>{title ?? t.cropImage}</h1>
        <Tap
          className={styles.icon}
          aria-label={t.turn}
          testId="crop-turn"
          onTap={address ? () => setTurns((turns + 1) % 4) : undefined}
        >
          <CropIcon width={26} />
        </Tap>
      </header>
      <div className={styles.photo}>
        {isUnreadable && <p role="alert">{t.notRead}</p>}
        {!address && !isUnreadable && <Ring size={24} />}
        {address && (
          <ReactCrop
            className={styles.crop!}
            crop={crop}
            aspect={SHAPES[shape]}
            keepSelection
            minWidth={40}
            minHeight={40}
            onChange={(_pixels, percent) => setCrop(percent)}
          >
            <img
              src={address}
              alt=""
              data-testid="crop-photo"
              onLoad={({ currentTarget: { naturalWidth: width, naturalHeight: height } }) => {
                setSize({ width, height })
                // Drops a crop that was dragged before a turn, but keeps the chosen shape.
                reshape(shape, { width, height })
              }}
            />
          </ReactCrop>
        )}
      </div>
      <ChoiceChips
        items={(Object.keys(SHAPES) as Shape[]).map((value) => ({
          value,
          label: value === 'free' ? t.free : value,
          testId: `crop-${value}`,
        }))}
        value={shape}
        scroll
        onPick={(next) => {
          // `reshape` gets the new shape by hand, because `shape` changes only with the next
          // drawing.
          setShape(next)
          reshape(next)
        }}
      />
      <Button label={common.done} busy={isCutting} testId="crop-done" onTap={address ? cut : undefined} />
    </main>
  )
}

/**
 * Gives the address of a small copy for the present turn. Neither an address nor `isUnreadable`
 * means that it is still being made.
 */
function useReduced(photo: Blob, turns: number) {
  const app = useApp()
  // `of` is the turn the copy was made for. Without an address the copy failed.
  const [reduced, setReduced] = useState<{ of: number; address?: string }>()
  useEffect(() => {
    let isWanted = true
    // Does nothing until an address is taken, so the cleanup may call it at any time.
    let release = () => {}
    const wish = { turns, area: WHOLE, longSide: SHOWN_SIDE, quality: 85 }
    const show = (copy: Blob | undefined) => {
      // A copy that comes after another turn or after closing is dropped before an address is
      // taken for it, which leaves nothing to release.
      if (!isWanted) return
      const shown = copy && app.get(PhotoAddresses).take(copy)
      release = shown?.release ?? release
      setReduced({ of: turns, ...(shown && { address: shown.address }) })
    }
    app
      .get(PhotoWorker)
      .run('cut', photo, wish)
      .then(show, () => show(undefined))
    return () => {
      isWanted = false
      release()
    }
  }, [app, photo, turns])
  // Right after a turn the state still holds the former copy, whose address the cleanup releases.
  // Comparing the turns hides it at once, and without an address "done" can't be tapped.
  const isReady = reduced?.of === turns
  return { address: isReady ? reduced.address : undefined, isUnreadable: isReady && !reduced.address }
}
