import type { CSSProperties } from 'react'
import { initialsOf } from '#kit/avatar/initialsOf.ts'
import { GroupIcon } from '#kit/icons.ts'
import { nameColour } from '../names/nameColour.ts'
import styles from './OlderAvatar.module.css'

interface Props {
  id: string | undefined
  name: string
  size: number
  /** Of several people: it has no initials. */
  isGroup?: boolean
  /** On a coloured bar it takes the bar's own. */
  onBar?: boolean
}

/** A person or a group in the older chats. The name stands beside it, so it isn't read aloud. */
export const OlderAvatar = ({ id, name, size, isGroup, onBar }: Props) => (
  <span
    className={styles.avatar}
    data-bar={onBar || undefined}
    style={{ '--size': `${size}px`, '--name': nameColour(id, name) } as CSSProperties}
    aria-hidden="true"
  >
    {isGroup ? <GroupIcon width={size / 2} /> : initialsOf(name) || '?'}
  </span>
)
