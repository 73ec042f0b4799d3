import { keyHash } from '#kit/avatar/avatarPalette.ts'
import styles from './ShareAvatar.module.css'

const COLOURS = 6

/** The first letter of a group, on a colour that it keeps. Its name stands beside it, so it isn't read aloud. */
export const ShareAvatar = ({ id, name }: { id: string; name: string }) => (
  <span className={styles.avatar} data-colour={keyHash(id) % COLOURS} aria-hidden="true">
    {firstLetter(name.trim()).toUpperCase() || '#'}
  </span>
)

/** With its vowel sign, as people see one letter. */
const firstLetter = (name: string) => [...new Intl.Segmenter().segment(name)][0]?.segment ?? ''
