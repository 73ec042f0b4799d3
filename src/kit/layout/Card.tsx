import type { CSSProperties, ReactNode } from 'react'
import type { LookName } from '#kit/theme/LookName.ts'
import { Tap } from '../controls/Tap.tsx'
import styles from './Card.module.css'

interface CardProps {
  /** Space inside, as in CSS or in pixels. */
  pad?: number | string
  /** Space outside. */
  gap?: number | string
  fill?: string
  /** The colour of its border; `null` for none. */
  line?: string | null
  /** Of its border, in pixels: 1 unless given. */
  lineWidth?: number
  radius?: number
  shadow?: boolean
  look?: LookName
  testId?: string
  /** Then the whole card is one button, and no other control may stand in it. */
  onTap?: (() => unknown) | undefined
  children: ReactNode
}

/** A box with a border that holds what belongs together. */
export function Card({ pad, gap, fill, line, lineWidth, radius, shadow, look, testId, onTap, children }: CardProps) {
  const shared = {
    className: styles.card,
    'data-look': look,
    'data-shadow': shadow || undefined,
    style: {
      padding: pad,
      margin: gap,
      backgroundColor: fill,
      borderColor: line ?? undefined,
      borderWidth: line === null ? 0 : lineWidth,
      borderRadius: radius,
    } as CSSProperties,
  }
  return onTap ? (
    <Tap {...shared} testId={testId} onTap={onTap}>
      {children}
    </Tap>
  ) : (
    <div {...shared} data-testid={testId}>
      {children}
    </div>
  )
}

/** The newer forms' card, with space below for the next one. */
export const V2FormCard = (props: Omit<CardProps, 'look' | 'radius' | 'shadow' | 'line' | 'gap'>) => (
  <Card pad={14} {...props} gap="0 0 12px" look="v2" />
)

/** The chat-first screens' card, with one soft shadow. */
export const BvCard = (props: Omit<CardProps, 'look' | 'radius' | 'shadow'>) => (
  <Card pad={12} {...props} look="bv" shadow />
)
