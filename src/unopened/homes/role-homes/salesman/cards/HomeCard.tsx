import type { CSSProperties, ReactNode } from 'react'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { NextIcon } from '#kit/icons.ts'
import styles from './cards.module.css'

interface Props {
  title: string
  icon: ReactNode
  accent: string
  /** At the end of its head, in place of the arrow. */
  mark?: ReactNode
  /** The same as a tap on the card, in words. */
  button?: { readonly label: string; readonly icon: ReactNode; readonly accent?: string } | undefined
  testId: string
  onTap: () => unknown
  /** All of it lies in a button: no other control may stand there. */
  children: ReactNode
}

/** What one subject comes to, and the way into it. */
export const HomeCard = ({ title, icon, accent, mark, button, testId, onTap, children }: Props) => (
  <section className={styles.card} style={{ '--tone': accent } as CSSProperties}>
    <Tap className={styles.face} testId={testId} onTap={onTap}>
      <span className={styles.head}>
        {icon}
        <b>{title}</b>
        {mark ?? <NextIcon />}
      </span>
      {children}
    </Tap>
    {button && (
      <div className={styles.button}>
        <CustomButton accent={accent} {...button} minHeight={44} testId={`${testId}-button`} onTap={onTap} />
      </div>
    )}
  </section>
)

/** undefined: nobody knows it. */
export const CardAmount = ({ text, isLoading }: { text: string | undefined; isLoading: boolean }) =>
  isLoading ? <span className={styles.coming} /> : <strong className={styles.amount}>{text ? `₹ ${text}` : '—'}</strong>
