import { AuthNetworkImage } from '../photos/AuthNetworkImage.tsx'
import { avatarColours, avatarInitials } from './avatarOf.ts'
import styles from './BvAvatar.module.css'

interface BvAvatarProps {
  name: string
  diameter: number
  colourful?: boolean
  onDark?: boolean
  /** An address of the server. Until it is there, or when it can't be had, the letters stand. */
  photo?: string | undefined
}

/** The name stands beside it, so it isn't read aloud. */
export function BvAvatar({ name, diameter, colourful, onDark, photo }: BvAvatarProps) {
  const { fill: background, ink: color } = onDark || !colourful ? {} : avatarColours(name)
  const letters = avatarInitials(name)
  return (
    <span
      className={`${styles.avatar} ${onDark ? styles.onDark : ''}`}
      style={{ width: diameter, height: diameter, fontSize: diameter * 0.3, background, color }}
      aria-hidden="true"
    >
      {photo ? <AvatarPhoto url={photo} diameter={diameter} letters={letters} /> : letters}
    </span>
  )
}

const AvatarPhoto = ({ url, diameter, letters }: { url: string; diameter: number; letters: string }) => (
  <AuthNetworkImage
    url={url}
    fit="cover"
    width={diameter}
    height={diameter}
    decodeWidth={Math.min(512, Math.max(32, Math.round(diameter * devicePixelRatio)))}
    placeholder={letters}
    error={letters}
  />
)
