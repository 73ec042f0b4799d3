/*
 * Shows a message's menu over the whole screen. The bubble's rectangle is measured anew in each
 * frame, and from it come both the gap in the dimmed layer and the menu's place. A tap on an entry
 * hands its id to `onPick`; a tap on the layer, or the bubble's disappearance, calls it without
 * one.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { menuPlace } from './menuPlace.ts'
import type { MessageMenu } from './openMessageMenu.tsx'
import styles from './V2MessageMenu.module.css'

/** Dims all but the bubble that it belongs to. */
export function V2MessageMenu({
  bubble,
  alignRight,
  entries,
  onPick,
}: MessageMenu & { onPick: (id?: string) => void }) {
  // Undefined without a bubble; then there is no gap and `data-whole` marks the dimmed layer.
  const anchor = useRectOf(bubble, () => onPick())
  const screen = { width: innerWidth, height: innerHeight }
  const place = menuPlace({ anchor, alignRight, entries: entries.length, screen })
  // A margin of 3 on each side, hence 6 more in width and height: a bubble at left 12 with width
  // 200 gets a gap from 9 that is 206 wide.
  const around = anchor && {
    left: anchor.left - 3,
    top: anchor.top - 3,
    width: anchor.width + 6,
    height: anchor.height + 6,
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: Escape closes it, too
    <div className={styles.layer} onClick={() => onPick()}>
      <span className={styles.dim} data-whole={!around || undefined} style={around} />
      <div className={styles.menu} data-right={alignRight || undefined} style={place} data-testid="v2-message-menu">
        {entries.map(({ id, Icon, label, testId }) => (
          <Tap
            key={id}
            className={styles.entry}
            data-danger={id === 'delete' || undefined}
            testId={testId}
            onTap={() => onPick(id)}
          >
            <Icon width={21} />
            <span data-lines="1">{label}</span>
          </Tap>
        ))}
      </div>
    </div>
  )
}

/** Kept up to date: when the menu comes the keyboard goes, and all messages move. */
function useRectOf(element: Element | undefined, onGone: () => void): DOMRect | undefined {
  // Measured during the first render already, so the menu doesn't have to wait for the effect to
  // find its place.
  const [rect, setRect] = useState(() => element?.getBoundingClientRect())
  // The caller passes a new function with each render. As an effect event it is up to date without
  // being a dependency, which would start the loop again each time.
  const gone = useEffectEvent(onGone)
  useEffect(() => {
    if (!element) return
    let picture = 0
    const look = () => {
      // Deleted meanwhile: another message would stand in its place.
      if (!element.isConnected) return gone()
      const now = element.getBoundingClientRect()
      // Each measurement is a new object. Keeping the old one when nothing has moved lets React
      // skip the render, which would otherwise come with every frame.
      setRect((before) => (before && isSameRect(before, now) ? before : now))
      picture = requestAnimationFrame(look)
    }
    look()
    // `picture` holds the latest request, so this ends the loop when the menu closes or gets
    // another element.
    return () => cancelAnimationFrame(picture)
  }, [element])
  return rect
}

const isSameRect = (one: DOMRect, other: DOMRect): boolean =>
  one.left === other.left && one.top === other.top && one.width === other.width && one.height === other.height
