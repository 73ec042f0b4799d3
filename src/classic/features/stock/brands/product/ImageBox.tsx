/*
 * Shows one optional picture as a box that can be tapped to pick another, with a button to remove
 * it. It holds no picture itself: the picked photo and the url both come from the parent, and each
 * change goes back through onChange. A picked photo goes before the url. The hint stands in when
 * there is neither, and also when the url can't be shown.
 */
import type { ReactNode } from 'react'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddPhotoIcon, CloseIcon } from '#kit/icons.ts'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { type PickedPhoto, pickImage } from '#kit/photos/pickImage.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import styles from './product.module.css'

/** In pixels: it only shows which bottle it is. */
const SIDE = 800

interface Props {
  picked: PickedPhoto | undefined
  url?: string | undefined
  /** Stands there until there is one. */
  hint: string
  disabled: boolean
  testId: string
  /** undefined: there shall be none. */
  onChange: (photo: PickedPhoto | undefined) => void
}

/** The picture of a brand, for whoever wants one. */
export function ImageBox({ picked, url, hint, disabled, testId, onChange }: Props) {
  const t = useTexts(brandTexts)
  const app = useApp()
  const pick = async () => {
    const photo = await pickImage(app, { maxWidth: SIDE, maxHeight: SIDE, quality: 80 })
    // A pick that yields nothing leaves the picture as it is: undefined, passed on, would tell the
    // parent to remove it.
    if (photo) onChange(photo)
  }
  const missing: ReactNode = (
    <span className={styles.noImage}>
      <AddPhotoIcon width={32} />
      {hint}
      <small>{t.optional}</small>
    </span>
  )
  // An empty url counts as no picture, so the button to remove one isn't offered for it.
  const hasImage = picked !== undefined || Boolean(url)
  return (
    <div className={styles.image}>
      <Tap aria-label={hint} testId={testId} onTap={disabled ? undefined : pick}>
        {picked ? (
          <PhotoThumb photo={picked.photo} />
        ) : url ? (
          <AuthNetworkImage url={url} fit="cover" decodeWidth={800} error={missing} />
        ) : (
          missing
        )}
      </Tap>
      {hasImage && !disabled && (
        <span>
          <IconButton
            label={t.removeImage}
            icon={<CloseIcon width={20} />}
            testId={`${testId}-remove`}
            onTap={() => onChange(undefined)}
          />
        </span>
      )}
    </div>
  )
}
