import type { ReactNode } from 'react'
import styles from './Skeleton.module.css'

const places = (count: number) => Array.from({ length: count }, (_, place) => place)

interface SkeletonLoaderProps {
  width?: number | string
  height: number
  radius?: number
}

/** A grey bar with a light that sweeps over it. */
export const SkeletonLoader = ({ width, height, radius }: SkeletonLoaderProps) => (
  <div className={styles.bar} style={{ width, height, borderRadius: radius }} />
)

interface SkeletonListProps {
  count?: number
  /** One placeholder. Plain rows are `Waiting`. */
  row: ReactNode
}

/** Stands where rows will come. Screen readers hear only that it is busy. */
export const SkeletonList = ({ count = 4, row }: SkeletonListProps) => (
  <div aria-busy="true">
    {places(count).map((place) => (
      <div key={place}>{row}</div>
    ))}
  </div>
)

export const CardSkeleton = ({ height }: { height: number }) => (
  <div className={styles.card} style={{ height }}>
    <SkeletonLoader height={20} />
    <SkeletonLoader width={150} height={14} />
    <SkeletonLoader width={120} height={14} />
  </div>
)

export const ProductGridSkeleton = () => (
  <div className={styles.grid} aria-busy="true">
    {places(8).map((place) => (
      <div key={place} className={styles.product}>
        <SkeletonLoader height={120} radius={0} />
        <div className={styles.lines}>
          <SkeletonLoader height={16} />
          <SkeletonLoader width={80} height={14} />
          <SkeletonLoader width={60} height={18} />
        </div>
      </div>
    ))}
  </div>
)

/** The chat-first screens' placeholders stand still. */
export const BvKankaal = ({ rows }: { rows: number }) => (
  <div className={styles.still} aria-busy="true">
    {places(rows).map((place) => (
      <div key={place} />
    ))}
  </div>
)

/** Three chats that are still to come. */
export const ChatListSkeleton = () => (
  <div aria-busy="true">
    {places(3).map((place) => (
      <div key={place} className={styles.chat}>
        <i />
        <b />
      </div>
    ))}
  </div>
)
