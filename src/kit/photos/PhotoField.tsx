import type { App } from '#core/App.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button } from '../controls/Button.tsx'
import { Tap } from '../controls/Tap.tsx'
import { CameraIcon } from '../icons.ts'
import { V2FormCard } from '../layout/Card.tsx'
import styles from './PhotoField.module.css'
import { type PickedPhoto, pickImage } from './pickImage.tsx'
import { photoTexts } from './texts/index.ts'
import { usePicture } from './usePicture.ts'

interface Props {
  photo: PickedPhoto | undefined
  /** What it shows, read aloud. */
  alt: string
  /** On the button that takes it. */
  take: string
  /** Below it, once it is there. */
  attached: string
  /** The button's. "…-again", "…-remove" and "…-shown" are the others. */
  testId: string
  onChange: (photo: PickedPhoto | undefined) => void
}

/** A photo that proves an entry, taken with the camera. The form sends it. */
export function PhotoField({ photo, alt, take, attached, testId, onChange }: Props) {
  const app = useApp()
  const { retakePhoto, discard } = useTexts(photoTexts)
  const takeOne = async () => {
    const taken = await pickImage(app, { from: 'camera' })
    if (taken) onChange(taken)
  }
  return (
    <V2FormCard>
      {photo ? (
        <>
          <Taken key={photo.path} path={photo.path} alt={alt} testId={`${testId}-shown`} />
          <div className={styles.links}>
            <span className={styles.attached}>{attached}</span>
            <Button kind="text" look="v2" label={retakePhoto} testId={`${testId}-again`} onTap={takeOne} />
            <Button
              kind="text"
              look="v2"
              danger
              label={discard}
              testId={`${testId}-remove`}
              onTap={() => onChange(undefined)}
            />
          </div>
        </>
      ) : (
        <Tap className={styles.take} testId={testId} onTap={takeOne}>
          <CameraIcon width={22} />
          {take}
        </Tap>
      )}
    </V2FormCard>
  )
}

/** Paper stays readable at this size; the camera's own would take fifty megabytes. */
const SIDE = 1200

const forForm = (app: App, photo: Blob) => reducePhoto(app.get(PhotoWorker), photo, { width: SIDE, height: SIDE })

function Taken({ path, alt, testId }: { path: string; alt: string; testId: string }) {
  const shown = usePicture(path, forForm)
  return (
    <span className={styles.photo}>
      {typeof shown === 'object' && <img src={shown.address} alt={alt} data-testid={testId} />}
    </span>
  )
}
