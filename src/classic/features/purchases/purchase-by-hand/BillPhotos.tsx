import type { ReactNode } from 'react'
import { PaperPhotos } from '#classic/kit/photos/PaperPhotos.tsx'
import { PhotoTile } from '#classic/kit/photos/PhotoTile.tsx'
import type { BillPhoto } from '#data/stock/purchases/billPhotos.ts'
import { CameraIcon, CheckCircleIcon, UploadIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import { askForPhotos } from './askForPhotos.tsx'
import { viewPhoto } from './photosOfBill.ts'

interface Props {
  photos: readonly BillPhoto[]
  /** With those that don't show yet. */
  wanted?: () => readonly BillPhoto[]
  title: ReactNode
  text: string
  /** Over the choice between the camera and saved photos. */
  question: string
  /** Of the button; "…-0" and "…-remove-0" are those of the first photo. */
  testId: string
  /** Missing while nothing may change. */
  onChange: ((photos: readonly BillPhoto[]) => void) | undefined
}

/** The photos of one paper of a delivery. */
export function BillPhotos({ photos, wanted = () => photos, title, text, question, testId, onChange }: Props) {
  const app = useApp()
  const add = async () => {
    const all = await askForPhotos(app, question, wanted)
    if (all) onChange?.(all)
  }
  const remove = (photo: BillPhoto) => {
    app.platform.haptics.light()
    onChange?.(wanted().filter((one) => one !== photo))
  }
  const isFilled = photos.length > 0
  return (
    <PaperPhotos
      icon={
        isFilled ? (
          <CheckCircleIcon width={26} color="var(--green-deep)" />
        ) : (
          <UploadIcon width={26} color="var(--accent)" />
        )
      }
      title={title}
      text={text}
      aside={<CameraIcon width={24} />}
      testId={testId}
      onAdd={onChange && add}
    >
      {photos.map((photo, at) => (
        <PhotoTile
          // biome-ignore lint/suspicious/noArrayIndexKey: one photo may be there twice
          key={at}
          photo={photo.photo}
          number={at + 1}
          testId={`${testId}-${at}`}
          removeTestId={`${testId}-remove-${at}`}
          onView={() => viewPhoto(app, photo)}
          onRemove={onChange && (() => remove(photo))}
        />
      ))}
    </PaperPhotos>
  )
}
