import { Tap } from '../controls/Tap.tsx'
import { AddPhotoIcon } from '../icons.ts'
import styles from './AddPhotos.module.css'

interface Props {
  testId: string
  onTap: () => unknown
}

/** The place of photos while there are none. */
export const NoPhotosYet = ({ title, text, hint, ...tap }: Props & { title: string; text: string; hint?: string }) => (
  <Tap className={styles.empty} {...tap}>
    <AddPhotoIcon width={48} height={48} aria-hidden="true" />
    <b>{title}</b>
    <span>{text}</span>
    {hint && <small>{hint}</small>}
  </Tap>
)

/** After the photos, as large as they are. */
export const AddPhotoTile = ({ label, ...tap }: Props & { label: string }) => (
  <Tap className={styles.add} {...tap}>
    <AddPhotoIcon width={28} height={28} aria-hidden="true" />
    {label}
  </Tap>
)
