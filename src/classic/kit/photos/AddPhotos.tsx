import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddPhotoIcon } from '#kit/icons.ts'
import styles from './AddPhotos.module.css'

interface Props {
  /** Photos are on their way: they are looked at first. */
  busy?: boolean
  testId: string
  onTap: () => unknown
}

/** The place of photos while there are none. */
export const NoPhotosYet = ({
  title,
  text,
  hint,
  ...props
}: Props & { title: string; text: string; hint?: string }) => (
  <Tap className={styles.empty} {...tapOf(props)}>
    <Sign busy={props.busy} size={48} />
    <b>{title}</b>
    <span>{text}</span>
    {hint && <small>{hint}</small>}
  </Tap>
)

/** After the photos, as large as they are. */
export const AddPhotoTile = ({ label, ...props }: Props & { label: string }) => (
  <Tap className={styles.add} {...tapOf(props)}>
    <Sign busy={props.busy} size={28} />
    {label}
  </Tap>
)

const tapOf = ({ busy = false, testId, onTap }: Props) => ({
  testId,
  'aria-busy': busy || undefined,
  onTap: busy ? undefined : onTap,
})

const Sign = ({ busy, size }: { busy: boolean | undefined; size: number }) =>
  busy ? <Ring size={24} /> : <AddPhotoIcon width={size} />
