import type { ReactNode } from 'react'
import styles from './SaleChatBackdrop.module.css'
import { type SaleChatStyle, saleChatPalettes } from './saleChatPalettes.ts'

/** The ground on which a chat's messages lie. */
export const SaleChatBackdrop = ({ style = 'familiar', children }: { style?: SaleChatStyle; children: ReactNode }) => (
  <div
    className={styles.backdrop}
    data-dark={style === 'dark' || undefined}
    style={{ background: saleChatPalettes[style].page }}
  >
    {children}
  </div>
)
