import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import styles from './register.module.css'

/** Names tell nobody which page it is: many phones call every photo "image.jpg". */
export const PageThumb = ({ photo, isLarge }: { photo: File; isLarge?: boolean }) => (
  <span className={styles.thumb} data-large={isLarge || undefined}>
    <PhotoThumb photo={photo} />
  </span>
)
