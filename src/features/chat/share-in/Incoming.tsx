/*
 * Previews what was shared: thumbnails for images, chips with a name for other files, and the
 * text. Nothing is drawn when there are neither files nor text. Each image is reduced by way of
 * PhotoWorker before it is shown.
 */
import type { App } from '#core/App.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import type { SharedFile } from '#data/chat/share-in/SharedPayload.ts'
import { PdfIcon } from '#kit/icons.ts'
import { usePicture } from '#kit/photos/usePicture.ts'
import styles from './Incoming.module.css'

/** Sharp in its square. Ten photos of a camera at their full size would end the page. */
const SIDE = 300

/** What will go, to be recognised at a glance. */
export const Incoming = ({ files, text, from }: { files: readonly SharedFile[]; text: string; from: string }) =>
  (files.length > 0 || text) && (
    <div className={styles.incoming} data-testid="share-incoming">
      <p className={styles.from}>{from}</p>
      {files.length > 0 && (
        <div className={styles.strip}>
          {files.map(({ path, name, isImage }) =>
            isImage ? <Thumb key={path} path={path} /> : <FileChip key={path} name={name} />,
          )}
        </div>
      )}
      {text && (
        <p className={styles.text} data-lines="2">
          {text}
        </p>
      )}
    </div>
  )

/**
 * Defined outside Thumb, so that usePicture gets the same function at each render.
 */
const small = (app: App, photo: Blob) => reducePhoto(app.get(PhotoWorker), photo, { width: SIDE, height: SIDE })

function Thumb({ path }: { path: string }) {
  // Either 'waiting', 'failed' or a picture with an address.
  const shown = usePicture(path, small)
  if (shown === 'failed') return <FileChip name="photo" />
  // While waiting, the span is there without an image. The empty alt lets screen readers pass over
  // the picture.
  return <span className={styles.thumb}>{shown !== 'waiting' && <img src={shown.address} alt="" />}</span>
}

const FileChip = ({ name }: { name: string }) => (
  <span className={styles.chip}>
    <PdfIcon width={24} />
    <span className={styles.name} data-lines="2">
      {name}
    </span>
  </span>
)
