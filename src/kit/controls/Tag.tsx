import type { CSSProperties, ReactNode } from 'react'
import styles from './Tag.module.css'

export type Tone = 'good' | 'warn' | 'bad' | 'info'

interface TagProps {
  label: string
  tone?: Tone
  /** In place of a tone: a status brings its own colours. */
  ink?: string
  fill?: string
  icon?: ReactNode
  shape?: 'decl' | 'pill'
  testId?: string
}

/** A word on a coloured ground. It only shows; `ChoiceChips` select. */
export const Tag = ({ label, tone = 'info', ink, fill, icon, shape, testId }: TagProps) => (
  <span
    className={`${styles.tag} ${styles[tone]} ${shape ? styles[shape] : ''}`}
    style={{ '--tag-ink': ink, '--tag-fill': fill } as CSSProperties}
    data-testid={testId}
  >
    {icon}
    <span className={styles.label}>{label}</span>
  </span>
)

/** The newer screens' chip; a line break in the label gives it a second line. */
export const V2Chip = (props: Omit<TagProps, 'shape'>) => <Tag {...props} />

/** 1 is good, 2 is bad, everything else wants a look. */
export const DeclChip = ({ label, tone }: { label: string; tone: number }) => (
  <Tag label={label} tone={tone === 1 ? 'good' : tone === 2 ? 'bad' : 'warn'} shape="decl" />
)

/** Stands on a teal header. */
export const BvPill = ({ text, amber }: { text: string; amber?: boolean }) => (
  <span className={`${styles.bvPill} ${amber ? styles.amber : ''}`}>{text}</span>
)

interface BvSizeChipProps {
  size: string
  figure: string
  warn?: boolean
  error?: boolean
}

export const BvSizeChip = ({ size, figure, warn, error }: BvSizeChipProps) => (
  <span className={`${styles.sizeChip} ${error ? styles.error : warn ? styles.amber : ''}`}>
    <span className={styles.size}>{size}</span>
    {figure}
  </span>
)
