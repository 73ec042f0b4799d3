import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import { pageStack } from '../stack/PageStack.ts'
import styles from './StillTop.module.css'

export interface TopSize {
  /** Of the whole screen. */
  readonly width: number
  readonly height: number
  /** Nobody has seen it here before: nothing of last time is still to come. */
  readonly isGuess?: boolean
}

interface Props {
  /** Its size of last time, less what the user opened in it: what comes a moment later finds its place kept. */
  last: TopSize | undefined
  onSize: (size: TopSize) => void
  /** What comes now he has asked for: it is followed at once. */
  isAsked?: () => boolean
  /** Until all of it is there, it keeps the room that it had: it would else shrink and grow again. */
  isComing?: boolean
  children: ReactNode
}

/** From seeing a row to touching it. */
const REST_MS = 2000
/** On a slow phone the last card of last time comes so late. */
const COMES_MS = 10_000
/** A finger that never rests gets to see it all the same. */
const LONGEST_MS = 5000
/** What the user himself opens or types up here is followed at once. */
const OWN_MS = 1000
/** From seeing what has moved to touching it. */
const AIM_MS = 500
const TOUCHES = ['pointerdown', 'pointerup', 'touchmove', 'wheel'] as const
const OWN = ['click', 'input'] as const

/** What stands above rows or buttons. Whatever comes or goes in it, they move only while no finger is near them. */
export function StillTop({ last, onSize, isAsked = () => false, isComing = false, children }: Props) {
  const { clock } = useApp().platform
  const box = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const heard = useRef({ onSize, isAsked })
  const [atFirst] = useState(() => (last?.width === innerWidth ? last : undefined))
  useLayoutEffect(() => {
    heard.current = { onSize, isAsked }
  })
  useLayoutEffect(() => {
    content.current!.style.minHeight = isComing ? box.current!.style.height : ''
  }, [isComing])
  useLayoutEffect(() => {
    const [outer, inner] = [box.current!, content.current!]
    const list = outer.parentElement!
    const now = () => clock.now().getTime()
    const since = now()
    let touchedAt = since
    let ownAt = 0
    let waitsSince: number | undefined
    let size = atFirst
    // At the next start it is closed again, and its room would stay empty for as long as the last card may take to come.
    let openedHeight = 0
    let cancel = () => {}
    const isOwn = () => now() - ownAt < OWN_MS
    let aimAnew = () => {}
    const moved = () => {
      aimAnew()
      list.dataset.justMoved = ''
      aimAnew = clock.after(AIM_MS, () => delete list.dataset.justMoved)
    }
    // A finger that is on its way all the same would open the row beside the one it meant. With `pointer-events` switched
    // off for that time, the browser has left buttons dead for good.
    const refuse = (tap: Event) => {
      const target = tap.target as Node
      const isBelow = outer.compareDocumentPosition(target) & Node.DOCUMENT_POSITION_FOLLOWING
      if ('justMoved' in list.dataset && isBelow && !outer.contains(target)) tap.stopPropagation()
    }
    const follow = (next: TopSize) => {
      if (size && size.height !== next.height) moved()
      if (size && isOwn()) openedHeight += next.height - size.height
      size = next
      waitsSince = undefined
      outer.style.height = `${next.height}px`
      heard.current.onSize({ ...next, height: next.height - openedHeight })
    }
    const changed = () => {
      cancel()
      const next = { width: innerWidth, height: inner.offsetHeight }
      const isFree =
        !size || size.width !== next.width || isOwn() || heard.current.isAsked() || pageStack.open.length > 0
      const isGone = size && next.height < size.height
      waitsSince ??= now()
      const restsAt = Math.min(touchedAt + REST_MS, waitsSince + LONGEST_MS)
      const wait = Math.max(restsAt, isGone && !size?.isGuess ? since + COMES_MS : 0) - now()
      if (isFree || wait <= 0) follow(next)
      else if (size?.height === next.height) waitsSince = undefined
      else cancel = clock.after(wait, changed)
    }
    const touched = () => {
      touchedAt = now()
    }
    const own = () => {
      ownAt = now()
    }
    const sizes = new ResizeObserver(changed)
    sizes.observe(inner)
    for (const name of TOUCHES) list.addEventListener(name, touched, { passive: true })
    // The list also moves on by itself.
    document.addEventListener('scroll', touched, { capture: true, passive: true })
    for (const name of OWN) outer.addEventListener(name, own)
    list.addEventListener('click', refuse, { capture: true })
    return () => {
      cancel()
      aimAnew()
      delete list.dataset.justMoved
      sizes.disconnect()
      for (const name of TOUCHES) list.removeEventListener(name, touched)
      document.removeEventListener('scroll', touched, { capture: true })
      for (const name of OWN) outer.removeEventListener(name, own)
      list.removeEventListener('click', refuse, { capture: true })
    }
  }, [clock, atFirst])
  return (
    <div ref={box} className={styles.above} style={{ height: atFirst?.height }}>
      <div ref={content} className={styles.top}>
        {children}
      </div>
    </div>
  )
}
