import { observer } from 'mobx-react-lite'
import { type KeyboardEvent, memo, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { type CustomItemComponentProps, Virtualizer, type VirtualizerHandle } from 'virtua'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon } from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import { usePull } from '#kit/layout/usePull.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { ChatDayLabel } from './ChatDayLabel.tsx'
import type { FirstRows } from './FirstRows.ts'
import { nextStep, type TimelineRow, type V2SuchiTukda } from './TimelineRow.ts'
import type { TimelineState } from './TimelineState.ts'
import { useCatch } from './useCatch.ts'
import styles from './V2ChatSuchi.module.css'

interface Props {
  /** Oldest first. */
  rows: readonly TimelineRow[]
  state: TimelineState
  /** Read aloud as the list's name. */
  label: string
  loadingOlder?: boolean
  /** Stands in its place until it `isReady` and its first rows are drawn. */
  cover?: ReactNode
  isReady?: boolean
  /** After a pull at the oldest row. */
  onRefresh: () => Promise<unknown>
  /** Called again and again near the oldest row: who gets it takes one call at a time. */
  onLoadOlder?: () => void
  /** The newest row is in view, and nothing moves. */
  onReachedBottom?: () => void
}

/**
 * So high a row seems until it is measured. The list's own guess of 40 would draw three screens to find one, and what it
 * learns from the first row alone would move all others.
 */
const GUESSED = 100

/** A long list that is read from its end. It knows nothing of what the rows show. */
export const V2ChatSuchi = observer(function V2ChatSuchi({
  rows,
  state,
  label,
  loadingOlder,
  cover,
  isReady = true,
  onRefresh,
  ...heard
}: Props) {
  const [shown, setShown] = useState<ReturnType<typeof nextStep>>({ rows, shift: false })
  const scroller = useRef<HTMLDivElement>(null)
  const list = useRef<VirtualizerHandle>(null)
  const { isRunning, mark } = usePull(scroller, onRefresh)
  const caught = useCatch(state)
  useLayoutEffect(() => {
    state.options = heard
  })
  useLayoutEffect(() => state.attach(scroller.current!, list), [state])
  const { first } = state
  const isCovered = !isReady || !first.isInView
  const hasBegun = shown.rows.length > 0
  const isPutIn = shown.rows === rows
  useLayoutEffect(() => {
    if (isPutIn) state.show(rows)
    else state.fallBehind()
  }, [state, rows, isPutIn])
  useLayoutEffect(() => {
    if (isPutIn) return
    const step = nextStep(shown.rows, rows)
    const putIn = () => setShown(step)
    // To read older rows or the first ones, to put them in and to draw them held the page for all three at once.
    if (step.shift) {
      const task = setTimeout(putIn)
      return () => clearTimeout(task)
    }
    // A hidden page has no pictures to wait for.
    if (!isCovered || hasBegun || document.hidden) return putIn()
    const picture = requestAnimationFrame(() => flushSync(putIn))
    return () => cancelAnimationFrame(picture)
  }, [rows, shown, isPutIn, hasBegun, isCovered])

  // What is drawn before one knows where to begin is drawn for nothing.
  const isWaiting = (!isReady && !state.isAimed) || (!hasBegun && rows.length > 0)
  useEffect(() => (isWaiting ? undefined : state.draw()), [state, isWaiting])

  // Just after a movement the library draws nothing below the view: the newest messages would come a picture late.
  const end = shown.rows.length
  const newest = [end - 3, end - 2, end - 1].filter((at) => at >= 0)

  const press = (event: KeyboardEvent) => {
    const place = scroller.current!
    if (event.target !== place || event.ctrlKey || event.altKey) return
    const steps: Record<string, () => void> = {
      PageUp: () => place.scrollBy(0, -0.9 * place.clientHeight),
      PageDown: () => place.scrollBy(0, 0.9 * place.clientHeight),
      Home: () => void state.scrollToPiece(rows[0]?.key ?? ''),
      End: state.neecheChalo,
    }
    const step = steps[event.key]
    if (!step) return
    event.preventDefault()
    // What nobody sees yet would be left somewhere.
    if (isCovered) return
    state.touched()
    step()
  }

  return (
    <div className={styles.frame} data-running={isRunning || undefined}>
      <div
        ref={scroller}
        className={styles.suchi}
        data-covered={isCovered || undefined}
        data-placed={first.hasPlace || undefined}
        aria-hidden={isCovered || undefined}
        role="log"
        aria-label={label}
        aria-live="off"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: PageUp and End move it
        tabIndex={0}
        data-testid="v2-chat-suchi"
        {...caught}
        onKeyDown={press}
        onWheel={state.touched}
        onTouchStart={state.held}
        onTouchEnd={state.released}
        onTouchCancel={state.released}
        onPointerDown={(event) => event.pointerType === 'mouse' && state.touched()}
      >
        {mark}
        {/* It comes with its first rows: then it draws none before it stands where one begins to read. */}
        {hasBegun && (
          <Virtualizer
            ref={list}
            scrollRef={scroller}
            data={shown.rows}
            shift={shown.shift}
            startMargin={8}
            itemSize={isCovered ? GUESSED : undefined}
            bufferSize={first.beyond}
            keepMounted={state.atBottom && first.hasPlace ? newest : undefined}
            item={Place}
            onScroll={state.scrolled}
            onScrollEnd={state.scrollEnded}
            onResize={state.resized}
          >
            {(row) => <Row key={row.key} row={row} first={first} />}
          </Virtualizer>
        )}
      </div>
      {isCovered ? cover : <Overlays state={state} loadingOlder={loadingOlder} />}
    </div>
  )
})

/** Until a row is measured, the library hides it by `visibility`: all that it holds would be styled twice. */
const Place = ({ style: { visibility, ...style }, index: _, ...rest }: CustomItemComponentProps) => (
  <div {...rest} style={{ ...style, opacity: visibility && 0 }} />
)

const Row = memo(({ row, first }: { row: TimelineRow; first: FirstRows }) => {
  const [isDrawn, setDrawn] = useState(first.isDrawn(row.key))
  const place = useRef<HTMLDivElement>(null)
  const { key } = row
  useLayoutEffect(
    () => (isDrawn ? undefined : first.wait(key, place.current!, () => setDrawn(true))),
    [first, key, isDrawn],
  )
  return (
    <div ref={place} className={styles.row} style={isDrawn ? undefined : { height: GUESSED }}>
      {isDrawn && row.before.map((piece) => <Piece key={piece.key} piece={piece} />)}
      {isDrawn && <Piece piece={row.main} />}
    </div>
  )
})

const Piece = ({ piece }: { piece: V2SuchiTukda }) => <div data-piece={piece.key}>{piece.child}</div>

const Overlays = observer(({ state, loadingOlder }: { state: TimelineState; loadingOlder: boolean | undefined }) => {
  const { floatingDate, isFloatingShown, atBottom, newCount, isAtRest } = state
  return (
    <>
      {loadingOlder && (
        <div className={styles.loading} data-low={isFloatingShown || undefined} data-testid="v2-purane-aa-rahe">
          <Ring size={20} />
        </div>
      )}
      {floatingDate && (
        <div
          className={styles.floating}
          data-shown={isFloatingShown || undefined}
          aria-hidden={!isFloatingShown}
          data-testid="chat-floating-date"
        >
          <ChatDayLabel time={floatingDate} />
        </div>
      )}
      {(!atBottom || newCount > 0) && isAtRest && <Down state={state} />}
    </>
  )
})

/**
 * Comes when the list has come to rest, unless it would lie over a button or a field of a card. If it left only then, a
 * finger on its way to it would meet that button.
 */
const Down = observer(function Down({ state }: { state: TimelineState }) {
  const t = useTexts(chatTexts)
  const place = useRef<HTMLDivElement>(null)
  const [isFree, setFree] = useState(false)
  useLayoutEffect(() => setFree(!coversControl(place.current!)), [])
  return (
    <div ref={place} className={styles.down} data-free={isFree || undefined} data-testid="v2-neeche-jao-button">
      <Tap aria-label={t.toNewest} testId="v2-neeche-jao" onTap={state.neecheChalo}>
        <OpenIcon width={28} />
      </Tap>
      <div className={styles.count}>
        <CountBadge n={state.newCount} fill="var(--accent)" testId="v2-naye-sandesh" />
      </div>
    </div>
  )
})

function coversControl(place: Element): boolean {
  const { left, top, bottom } = place.getBoundingClientRect()
  const controls = place.parentElement!.querySelectorAll('[role="log"] :is(button[data-look], input)')
  return [...controls].some((control) => {
    const its = control.getBoundingClientRect()
    return its.right > left && its.bottom > top && its.top < bottom
  })
}
