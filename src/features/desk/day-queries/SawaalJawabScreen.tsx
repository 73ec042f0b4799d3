/*
 * Runs through a set of questions, with the photo behind, a header above and a sheet to answer on.
 * `JawabState` knows which question is asked, `SheetMotion` how high the sheet stands, and
 * `StageMotion` where the photo lies; the effects here carry changes from the first two to the
 * third. Once the questions are finished, the closing view takes over.
 */
import { autorun, reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { endAll } from '#core/async/endAll.ts'
import type { SawaalDinPoora } from '#data/desk/day-queries/SawaalDinPoora.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack, useLayerWork } from '#kit/stack/useLayer.ts'
import { followKeyboard, keyboardHeight } from '#kit/touch/useKeyboardUp.ts'
import { useApp } from '#l10n/useApp.ts'
import { JawabFinish } from './JawabFinish.tsx'
import { JawabHeader } from './JawabHeader.tsx'
import { JawabSheet } from './JawabSheet.tsx'
import { JawabState } from './JawabState.ts'
import styles from './SawaalJawabScreen.module.css'
import { SawaalPhotoStage } from './SawaalPhotoStage.tsx'
import { SheetMotion } from './SheetMotion.ts'
import { StageMotion } from './StageMotion.ts'
import type { JawabInput } from './screens.ts'

type Props = ScreenProps<JawabInput, SawaalDinPoora>

export default observer(function SawaalJawabScreen({ close, ...input }: Props) {
  const app = useApp()
  // Made once, from the first input; new props later don't start the run again.
  const [jawab] = useState(() => new JawabState(app, input))
  // Hands back the day as it now stands, so the screen below can show it without waiting for a
  // load.
  const leave = () => close(jawab.day)
  useBack(leave)
  useLayerWork(jawab.work)
  return jawab.finished || !jawab.question ? (
    <JawabFinish day={jawab.day} seva={input.seva} close={close} />
  ) : (
    <Answering jawab={jawab} onLeave={leave} />
  )
})

/** Left and right of these shares of its width, a tap on the photo leads to another question. */
const BACK_SHARE = 0.3
const ON_SHARE = 0.7

const Answering = observer(function Answering({ jawab, onLeave }: { jawab: JawabState; onLeave: () => void }) {
  const app = useApp()
  const [sheet] = useState(() => new SheetMotion())
  const [stage] = useState(
    () =>
      new StageMotion(app, (share) => {
        // On a stage 300 pixels wide, a tap at 60 gives 0.2 and goes back, one at 240 gives 0.8
        // and goes on, and one at 150 opens or closes the sheet. This callback stays that of the
        // first render, which works because `jawab` and `sheet` remain the same objects.
        if (share < BACK_SHARE) moveBy(-1)
        else if (share > ON_SHARE) moveBy(1)
        else setOpen(!sheet.isOpen)
      }),
  )
  const page = useRef<HTMLDivElement>(null)

  const moveBy = (step: 1 | -1) => {
    // Checked before the keyboard is hidden, so a tap that leads nowhere doesn't take the keyboard
    // away.
    if (!jawab.mayMoveTo(jawab.index + step)) return
    hideKeyboard()
    jawab.moveTo(jawab.index + step)
  }
  const setOpen = (isOpen: boolean) => {
    if (!isOpen) hideKeyboard()
    sheet.setOpen(isOpen)
  }

  useLayoutEffect(() => {
    const element = page.current!
    const measure = () => {
      // The page's paddings are read back as the safe edges; `parseFloat` turns "24px" into 24.
      const { paddingTop, paddingBottom } = getComputedStyle(element)
      const keyboard = keyboardHeight()
      // Zooming in shrinks the visual viewport, so its height is multiplied back: 400 at scale 2
      // is 800. The keyboard's height is added again and also passed on its own, for the layout to
      // allow for.
      const { height, scale } = visualViewport ?? { height: innerHeight, scale: 1 }
      sheet.resize({
        width: element.clientWidth,
        height: height * scale + keyboard,
        safeTop: Number.parseFloat(paddingTop),
        safeBottom: Number.parseFloat(paddingBottom),
        keyboard,
      })
    }
    const unfollow = followKeyboard(measure)
    // Measured at once, before the first paint; otherwise the sheet would be laid out with a
    // height of zero.
    measure()
    const width = new ResizeObserver(measure)
    width.observe(element)
    return () => {
      width.disconnect()
      unfollow()
      sheet.end()
    }
  }, [sheet])

  useEffect(() => {
    // The two autoruns run now and again whenever what they read changes; the reaction waits for a
    // first change. It compares a joined string, since a new array would count as different each
    // time.
    return endAll([
      autorun(() => stage.keepClear(sheet.layout.free)),
      autorun(() => {
        const { question, onThisPhoto, index } = jawab
        if (!question) return
        stage.ask(question, onThisPhoto)
        // Fetches the photos on both sides ahead of time; at either end one neighbour may be
        // absent.
        for (const next of [index + 1, index - 1]) stage.prepare(jawab.questionAt(next)?.photoUrl)
      }),
      reaction(() => [sheet.isOpen, sheet.hasKeyboard].join(), stage.settle),
      () => stage.end(),
    ])
  }, [jawab, sheet, stage])

  return (
    <main ref={page} className={styles.page} data-look="v2">
      <div className={styles.screen} style={{ height: sheet.screen.height }}>
        <SawaalPhotoStage stage={stage} />
        <JawabHeader jawab={jawab} onLeave={onLeave} onWholePage={stage.toggleWholePage} />
        <JawabSheet jawab={jawab} sheet={sheet} onMove={moveBy} onOpen={setOpen} />
      </div>
    </main>
  )
})

const hideKeyboard = () => {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}
