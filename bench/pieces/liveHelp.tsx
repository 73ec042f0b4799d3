/*
 * Sets up a support session by hand, fills its chat with 200 lines and opens the screen that shows
 * them. It then adds a line, lets the page settle and times one drawing of the screen, nine times
 * over. At the end it starts to share the screen with frames that go nowhere, and leaves that
 * running for whoever measures the page next.
 */
import { runInAction } from 'mobx'
import { createRoot } from 'react-dom/client'
import { liveHelpScreen } from '#classic/features/people/support/screens.ts'
import { ScreenFrames } from '#data/people/support/ScreenFrames.ts'
import { SupportService } from '#data/people/support/SupportService.ts'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { browserClock } from '#platform/clock/browserClock.ts'
import { browserScreenPicture } from '#platform/screenPicture/browserScreenPicture.ts'
import { benchApp } from './benchChat.ts'

const LINES = 200
const TIMES = 9

/** Draws the screen of a session with a long chat after each new line. Answers the milliseconds. */
export default async function liveHelp(): Promise<number[]> {
  const { app } = benchApp()
  await textsIn('en').load()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">{null}</PageStackView>
    </AppProvider>,
  )
  const support = app.get(SupportService)
  const owner = { credentials: {}, isOurs: () => true }
  runInAction(() => {
    // Put in place directly, without asking a server. It has to be there before the first line is
    // sent and the screen is opened.
    support.session = { id: '1', code: '123456', ...owner }
  })
  for (let line = 1; line <= LINES; line++) support.sendChat(`Line ${line} about the sale of last night`)
  void open(liveHelpScreen)
  // Half a second for React to show the new line, so that the time below holds the drawing of the
  // picture and not the update of the page.
  const pause = () => new Promise((done) => setTimeout(done, 500))
  await pause()
  const screen = await browserScreenPicture.watch()
  const times: number[] = []
  for (let time = 0; time < TIMES; time++) {
    support.sendChat('One more')
    await pause()
    const begun = performance.now()
    await screen.draw(0.55)
    times.push(performance.now() - begun)
  }
  // The timed source is ended before the sharing begins, so the two never draw side by side.
  screen.end()
  // From now on somebody looks.
  const frames = new ScreenFrames(
    { screenPicture: browserScreenPicture, clock: browserClock() },
    { send: () => {}, onGivenUp: () => {} },
  )
  // Comes after the last measured drawing and so can't add to the times. The pictures are made as
  // for a real viewer, but `send` drops them.
  frames.share(true)
  return times
}
