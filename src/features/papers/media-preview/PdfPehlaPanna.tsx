import { Ring } from '#kit/controls/Ring.tsx'
import { PdfIcon } from '#kit/icons.ts'
import { pdfFirstPage } from '#kit/photos/pdfPicture.ts'
import { usePicture } from '#kit/photos/usePicture.ts'
import styles from './ChatMediaPreviewScreen.module.css'

/** A PDF by its first page, or by its name when that can't be drawn. */
export function PdfPehlaPanna({ path }: { path: string }) {
  const name = path.slice(path.lastIndexOf('/') + 1)
  const shown = usePicture(path, pdfFirstPage)
  if (shown === 'waiting') return <Ring size={24} />
  if (shown === 'failed') {
    return (
      <div className={styles.card}>
        <PdfIcon width={64} />
        {name}
      </div>
    )
  }
  return (
    <div className={styles.paper}>
      <img src={shown.address} alt="" />
      <p data-lines="1">{name}</p>
    </div>
  )
}
