import { observer } from 'mobx-react-lite'
import {
  type MouseEvent,
  type ReactNode,
  type SyntheticEvent,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { nextPicture, painted } from '#core/async/painted.ts'
import { holdTaps } from './holdTaps.ts'
import styles from './LayerView.module.css'
import { listenForClosing } from './listenForClosing.ts'
import { pageStack } from './PageStack.ts'
import { SheetPanel } from './SheetPanel.tsx'
import { SnackPlace } from './SnackPlace.tsx'
import type { StackEntry } from './StackEntry.ts'
import { typedLetters } from './typedLetters.ts'
import { LayerContext } from './useLayer.ts'
import { V2SessionView } from './V2SessionView.tsx'

interface Props {
  entry: StackEntry
  isTop: boolean
  /** Stands over the layer that is on top. */
  above?: ReactNode
}

const isTopmost = (entry: StackEntry) => pageStack.open.at(-1) === entry

/** Where a finger was last. */
let [lastX, lastY] = [0, 0]
addEventListener('pointerdown', ({ clientX, clientY }) => ([lastX, lastY] = [clientX, clientY]), true)

/**
 * What has just closed above it can take no taps itself: below it lies a modal dialog, and the browser leaves out all
 * beside that one. The second half of a double tap would mean what it has uncovered, and confirm that unseen.
 */
function ignoreTaps(dialog: HTMLDialogElement, as: StackEntry['layer']['as']) {
  const briefly = { duration: 0, delay: 300, fill: 'backwards' } as const
  // As when it opens: what covers a page spares it being styled anew, and beside a sheet or dialog a tap would close it.
  if (as === 'page') {
    // Only under that finger: whoever comes back to a list scrolls on at once.
    const cover = { pointerEvents: 'auto', clipPath: `circle(40px at ${lastX}px ${lastY}px)` }
    dialog.animate([cover, cover], { ...briefly, pseudoElement: '::after' })
  } else dialog.animate({ pointerEvents: ['none', 'none'] }, briefly)
}

/** After its picture: before, the browser would have to lay the whole page out in the task that has just made it. */
async function takeFocus(dialog: HTMLDialogElement) {
  await painted()
  if (dialog.open && !dialog.contains(document.activeElement)) dialog.focus({ preventScroll: true })
}

/** A layer as the browser's own modal dialog: what lies below can't be used, and the focus returns to where it was. */
export default observer(function LayerView({ entry, isTop, above }: Props) {
  const place = useRef<HTMLDialogElement>(null)
  // The content comes once the dialog is open: a field that wants the focus can't take it before.
  const [shown, setShown] = useState(false)
  const pressedOutside = useRef(false)
  const [letters] = useState(typedLetters)
  entry.letters = letters.work
  const { as, content, shape } = entry.layer

  useLayoutEffect(() => {
    const dialog = place.current
    if (!dialog || !entry.isOpen) return
    let stopListening = () => {}
    const show = () => {
      dialog.close()
      // Else the first field takes the focus, and the keyboard covers half of what was opened.
      dialog.inert = true
      dialog.showModal()
      dialog.inert = false
      if (dialog.ariaLabel) dialog.focus({ preventScroll: true })
    }
    const hide = () => {
      stopListening()
      dialog.close()
    }
    const begin = () => {
      show()
      stopListening = listenForClosing(dialog, entry)
      entry.view = { show, hide }
    }
    // A sheet needs its height at once. And a page that came after what was opened over it would take the focus from
    // there, and give it back there.
    if (as !== 'page' || !isTopmost(entry)) {
      begin()
      setShown(true)
      return hide
    }
    // The second half of a double tap would open it once more.
    const letTaps = holdTaps()
    let isWanted = true
    const inSteps = async () => {
      // To answer the tap, to take all that lies below out of use, and to draw a whole page are each as much as a slow
      // phone can do for one picture.
      await nextPicture()
      letTaps()
      if (!isWanted || !entry.isOpen) return
      begin()
      // What was opened meanwhile came before it.
      if (!isTopmost(entry)) pageStack.showAgain(entry)
      await nextPicture()
      if (isWanted && entry.isOpen) setShown(true)
    }
    void inSteps()
    return () => {
      isWanted = false
      letTaps()
      hide()
    }
  }, [entry, as])

  useLayoutEffect(() => {
    const dialog = place.current
    if (!shown || !dialog || dialog.ariaLabel) return
    // A screen reader says where one has come when the focus comes, so its name has to be there before.
    const name = () => {
      const heading = dialog.querySelector('h1, h2')
      if (!heading && dialog.querySelector('[data-screen]')) return
      waiting.disconnect()
      if (heading) dialog.ariaLabel = heading.textContent
      void takeFocus(dialog)
    }
    const waiting = new MutationObserver(name)
    waiting.observe(dialog, { childList: true, subtree: true })
    name()
    return () => waiting.disconnect()
  }, [shown])

  const wasTop = useRef(isTop)
  useLayoutEffect(() => {
    if (isTop && !wasTop.current && place.current?.open) ignoreTaps(place.current, as)
    wasTop.current = isTop
  }, [isTop, as])

  useEffect(() => {
    // What it has opened at once had the focus before it, and gives it back to nobody.
    if (isTop && place.current?.ariaLabel) void takeFocus(place.current)
  }, [isTop])

  // Beside a page there is only the page's own ground.
  const isOutside = (event: SyntheticEvent) => as !== 'page' && event.target === event.currentTarget
  const tapped = (event: MouseEvent) => {
    // A drag that began inside ends in a click out here, too.
    const isMeant = pressedOutside.current && shape?.dismissable !== 'back'
    if (entry.isOpen && isOutside(event) && isMeant) pageStack.back()
  }
  const close = (result?: unknown) => pageStack.close(entry, result)
  const inside = shown && <V2SessionView>{content(close)}</V2SessionView>

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape does the same
    <dialog
      ref={place}
      className={styles[as]}
      data-covers={as === 'page' || undefined}
      data-undimmed={shape?.hasOwnDimming}
      tabIndex={-1}
      aria-label={shape?.label}
      onPointerDown={(event) => {
        pressedOutside.current = isOutside(event)
      }}
      onClick={tapped}
      onFocus={({ target }) => letters.focused(target)}
    >
      <LayerContext value={entry}>
        {as === 'sheet' ? (
          <SheetPanel shape={shape} onClose={pageStack.back}>
            {inside}
          </SheetPanel>
        ) : (
          <div className={styles.column}>{inside}</div>
        )}
      </LayerContext>
      {isTop && <SnackPlace />}
      {isTop && above}
      {isTop && pageStack.over}
    </dialog>
  )
})
