import type { CSSProperties, ReactNode } from 'react'
import styles from './V2BotCard.module.css'

interface Props {
  title: string
  subtitle: string
  /** Of the title. */
  accent?: string
  testId?: string
  children: ReactNode
}

/** A card of the app's own among people's messages. It keeps its colours on every ground. */
export const V2BotCard = ({ title, subtitle, accent = 'var(--bv-ok-ink)', testId, children }: Props) => (
  <section className={styles.card} style={{ '--accent': accent } as CSSProperties} data-testid={testId}>
    <header className={styles.head}>
      <h3>{title}</h3>
      <span>{subtitle}</span>
    </header>
    {children}
  </section>
)

/** What of it still wants a look. */
export const AmberNote = ({ children }: { children: ReactNode }) => <p className={styles.amber}>{children}</p>

interface Tile {
  readonly label: string
  readonly value: string
  readonly testId?: string
}

/** Figures side by side. */
export const AmountTiles = ({ tiles }: { tiles: readonly Tile[] }) => (
  <dl className={styles.tiles}>
    {tiles.map(({ label, value, testId }) => (
      <div key={label}>
        <dt>{label}</dt>
        <dd data-testid={testId}>{value}</dd>
      </div>
    ))}
  </dl>
)
