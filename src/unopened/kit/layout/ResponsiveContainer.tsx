/*
 * Keeps content in a column of limited width and sorts the window's width into three device types.
 * The hook compares the type, not the width, so resizing from 700 to 800 renders nothing anew. The
 * containers don't use it.
 */
import { type ReactNode, useSyncExternalStore } from 'react'
import styles from './ResponsiveContainer.module.css'

export type DeviceType = 'phone' | 'tablet' | 'desktop'

/**
 * A limit belongs to the wider type: 599 is a phone, 600 a tablet, 1200 a desktop.
 */
export const deviceType = (width: number): DeviceType => (width < 600 ? 'phone' : width < 1200 ? 'tablet' : 'desktop')

/**
 * Stands outside the hook to remain the same function; with a new one at each render React would
 * subscribe again each time.
 */
const followSize = (changed: () => void) => {
  addEventListener('resize', changed)
  return () => removeEventListener('resize', changed)
}

export const useDeviceType = (): DeviceType => useSyncExternalStore(followSize, () => deviceType(innerWidth))

interface Props {
  maxWidth?: number
  /** As in CSS. */
  padding?: string
  /**
   * false sets the side margins to 0; otherwise the style sheet decides.
   */
  center?: boolean
  children: ReactNode
}

/** Keeps a form readable on a wide screen. */
export const ResponsiveContainer = ({ maxWidth = 600, padding, center = true, children }: Props) => (
  <div className={styles.column} style={{ padding, maxWidth, marginInline: center ? undefined : 0 }}>
    {children}
  </div>
)

/** It scrolls, and a short form still fills the screen. */
export const ResponsiveScrollContainer = ({ padding, children }: Pick<Props, 'padding' | 'children'>) => (
  <div className={styles.scroll}>
    <ResponsiveContainer padding={padding}>{children}</ResponsiveContainer>
  </div>
)
