import styles from './home.module.css'

export const HomeSectionHeader = ({ title }: { title: string }) => <h2 className={styles.section}>{title}</h2>
