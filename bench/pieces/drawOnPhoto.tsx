/*
 * Opens the pen screen on a large photo in a bare page and plays a finger that draws one long
 * line, then finishes and sends. The steps follow each other as the buttons allow: each wait ends
 * when the next control is there and enabled. Four times come out of it: the opening, the longest
 * block meanwhile, the longest frame of the drawing, and the export.
 */
import { createRoot } from 'react-dom/client'
import { drawRegisterPage } from '#backend/media/drawRegisterPage.ts'
import { App } from '#core/App.ts'
import PenScreen from '#features/papers/pen/PenScreen.tsx'
import type { PenResult } from '#features/papers/pen/screens.ts'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import '#kit/theme/theme.css'
import { watchForBlocks } from './watchForBlocks.ts'

export interface PenTimes {
  /** While the photo was opened. */
  readonly blocked: number
  /**
   * From just before the first render until the text button can be used.
   */
  readonly opened: number
  /** While a long line was drawn. */
  readonly longestFrame: number
  /**
   * From the tap on send until the screen closes with its result.
   */
  readonly exported: number
}

const frame = () => new Promise<number>(requestAnimationFrame)
const find = (testId: string) => document.querySelector<HTMLElement>(`[data-testid="${testId}"]`)

/** Opens a page of 12 megapixels, draws a line of 300 points over it, and finishes. */
export default async function drawOnPhoto(): Promise<PenTimes> {
  const photo = new Blob([await drawRegisterPage('bench', { longSide: 4000 }).bytes()])
  await textsIn('en').load()
  // The screen's `close` resolves this, which is how the end of the export is noticed.
  const drawn = Promise.withResolvers<PenResult | undefined>()
  const place = document.body.appendChild(document.createElement('div'))
  place.style.cssText = 'position:fixed;inset:0'
  const stopWatching = watchForBlocks()
  const begun = performance.now()
  createRoot(place).render(
    <AppProvider app={new App(testPlatform())}>
      <PageStackView path="">
        <PenScreen load={async () => photo} captionOn={false} close={drawn.resolve} />
      </PageStackView>
    </AppProvider>,
  )
  // Looks once in each frame: the button may be missing at first, and disabled after that.
  while (!find('pen-text') || find('pen-text')?.matches(':disabled')) await frame()
  const opened = performance.now() - begun
  // Ended before the drawing begins, so that blocks of the line don't count as blocks of the
  // opening.
  const blocked = stopWatching()

  const canvas = find('pen-canvas')!
  // A wave between 220 and 380 px in height. At 269 x is 329, and at 270 it jumps back to 60, so
  // the line crosses the photo more than once and stays within a phone's width.
  const point = (name: string, at: number) =>
    canvas.dispatchEvent(
      new PointerEvent(name, { pointerId: 1, clientX: 60 + (at % 270), clientY: 300 + 80 * Math.sin(at / 9) }),
    )
  point('pointerdown', 0)
  let longestFrame = 0
  let last = await frame()
  for (let at = 1; at < 300; at++) {
    point('pointermove', at)
    // One move for each frame: the time between two frames then holds the work of a single point.
    const now = await frame()
    longestFrame = Math.max(longestFrame, now - last)
    last = now
  }
  point('pointerup', 300)
  find('pen-done')!.click()
  // What the screen does before send is enabled is left out of the export's time.
  while (!find('pen-send') || find('pen-send')?.matches(':disabled')) await frame()
  const finished = performance.now()
  find('pen-send')!.click()
  await drawn.promise
  return { blocked, opened, longestFrame, exported: performance.now() - finished }
}
