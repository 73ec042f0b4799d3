/*
 * Shows a name's initials in a box whose font grows with the diameter: 40 gives a size of 12.
 */
import { avatarColours, avatarInitials } from './avatarLook.ts'
import styles from './BvAvatar.module.css'

interface BvAvatarProps {
  name: string
  diameter: number
  colourful?: boolean
  onDark?: boolean
}

/** The name stands beside it, so it isn't read aloud. */
export function BvAvatar({ name, diameter, colourful, onDark }: BvAvatarProps) {
  // onDark wins over colourful. Without colours of the name both values are undefined, which sets
  // no inline style and leaves them to the classes.
  const { fill: background, ink: color } = onDark || !colourful ? {} : avatarColours(name)
  return (
    <span
      className={`${styles.avatar} ${onDark ? styles.onDark : ''}`}
      style={{ width: diameter, height: diameter, fontSize: diameter * 0.3, background, color }}
      aria-hidden="true"
    >
      {avatarInitials(name)}
    </span>
  )
}
