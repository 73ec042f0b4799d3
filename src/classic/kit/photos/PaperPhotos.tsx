import { Children, type ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './PaperPhotos.module.css'

interface Props {
  icon: ReactNode
  title: ReactNode
  text: ReactNode
  /** At the end of the line. */
  aside?: ReactNode
  testId: string
  /** Missing while nothing may change. */
  onAdd: (() => unknown) | undefined
  /** A `PhotoTile` for each photo. */
  children: ReactNode
}

/** The photos of one paper on an older page, and the way to more of them. */
export const PaperPhotos = ({ icon, title, text, aside, testId, onAdd, children }: Props) => (
  <section className={styles.paper}>
    <Tap className={styles.add} testId={testId} onTap={onAdd}>
      {icon}
      <span>
        <b>{title}</b>
        <small>{text}</small>
      </span>
      {aside}
    </Tap>
    {Children.count(children) > 0 && <ul>{children}</ul>}
  </section>
)
