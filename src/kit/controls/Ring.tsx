import styles from './Ring.module.css'

/** The turning ring of something that runs, in the colour of the text around it. */
export const Ring = ({ size = 20 }: { size?: 16 | 20 | 24 }) => (
  <span className={styles.ring} style={{ width: size, height: size }} aria-hidden="true" />
)
