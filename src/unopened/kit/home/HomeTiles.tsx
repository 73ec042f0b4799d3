/*
 * Small tiles for the older homes: two that show figures, one that acts and one that warns. They
 * keep no state and format nothing, so values arrive as finished text.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { WarningIcon } from '#kit/icons.ts'
import styles from './homeTiles.module.css'

/**
 * The color is any CSS colour and is handed to the stylesheet as --tone.
 */
interface InfoTileProps {
  label: string
  value: string
  color: string
  icon: ReactNode
}

/** A figure in its own colour, as wide as those beside it. */
export const InfoTile = ({ label, value, color, icon }: InfoTileProps) => (
  <p className={styles.info} style={{ '--tone': color } as CSSProperties}>
    <span>
      {icon}
      {label}
    </span>
    <b>{value}</b>
  </p>
)

/**
 * Unlike InfoTile it takes neither icon nor colour, so its look is wholly the stylesheet's.
 */
export const SummaryTile = ({ label, value }: { label: string; value: string }) => (
  <p className={styles.summary}>
    <span>{label}</span>
    <b>{value}</b>
  </p>
)

interface CashActionChipProps {
  label: string
  icon: ReactNode
  testId?: string
  onTap: () => unknown
}

/**
 * The only one of these tiles that can be tapped; the others are plain paragraphs.
 */
export const CashActionChip = ({ label, icon, testId, onTap }: CashActionChipProps) => (
  <Tap className={styles.chip} testId={testId} onTap={onTap}>
    {icon}
    {label}
  </Tap>
)

/** What somebody should look into. It only says so. */
export const HomeExceptionAlert = ({ message }: { message: string }) => (
  <p className={styles.alert}>
    <span>
      <WarningIcon width={16} />
    </span>
    {message}
  </p>
)
