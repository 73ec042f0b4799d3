/*
 * Starts a support session and shows the one view that fits its state. The session lives in
 * `SupportService`, which this observer follows; only the reason of a failed start is kept here.
 * `start` sets up the hand and the strip before it asks for the session, and the first view and
 * the later ones share it for every new try.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SupportService } from '#data/people/support/SupportService.ts'
import type { SupportStartResult } from '#data/people/support/SupportSessions.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { agentHand } from './agentHand.ts'
import { ChatComposer } from './ChatComposer.tsx'
import { LiveView } from './LiveView.tsx'
import styles from './liveHelp.module.css'
import { SupportPointerOverlay } from './overlay/SupportPointerOverlay.tsx'
import { ConnectingView, EndedView, IntroView, StartErrorView } from './StartViews.tsx'
import { requestCallbackScreen } from './screens.ts'
import { supportTexts } from './texts/index.ts'

/** From here to the session's end he finds his way through the whole app: it may go on without this screen. */
export default observer(function LiveHelpScreen({ close }: ScreenProps<object>) {
  const t = useTexts(supportTexts)
  const app = useApp()
  const support = app.get(SupportService)
  const [startError, setStartError] = useState<Exclude<SupportStartResult, 'ok'>>()
  const start = async () => {
    // Cleared before the new try, so the old reason can't be taken for its result.
    setStartError(undefined)
    // Set only if there is none yet, so another start keeps the hand that is already in use.
    support.hand ??= agentHand(app.platform.clock)
    // The strip that tells him so is there before anybody can see his screen.
    pageStack.putOver(<SupportPointerOverlay />)
    const result = await support.startSession()
    // A start that went well leaves no error; the live view then comes from `session` in the
    // service.
    setStartError(result === 'ok' ? undefined : result)
  }
  const askToCallBack = () => open(requestCallbackScreen)
  const { isStarting, ended, session } = support
  // The first condition that holds wins. During a new start "connecting" shows even if `ended` is
  // still set from the session before, and the intro is left for when nothing else applies.
  const [name, view] = isStarting
    ? ['connecting', <ConnectingView key="connecting" />]
    : ended
      ? ['ended', <EndedView key="ended" onStart={start} onClose={() => close()} />]
      : startError
        ? ['error', <StartErrorView key="error" error={startError} onStart={start} onCallBack={askToCallBack} />]
        : session
          ? ['live', <LiveView key="live" support={support} session={session} />]
          : ['intro', <IntroView key="intro" onStart={start} onCallBack={askToCallBack} />]
  // The name is the key of the view's box, so another view is mounted afresh. The line for writing
  // is there only while the view is "live".
  return (
    <Page ownScroll title={t.liveHelp} onBack={close} bottom={name === 'live' && <ChatComposer support={support} />}>
      <div key={name as string} className={styles.view} data-testid={`support-${name}`}>
        {view}
      </div>
    </Page>
  )
})
