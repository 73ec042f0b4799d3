/*
 * Shows who is calling and answers its opener with 'accept' or 'decline'. It doesn't take or
 * refuse the call itself; that is left to whoever awaits the answer. Meanwhile it watches
 * IncomingCalls and closes without an answer when this call is no longer the one ringing.
 */
import { when } from 'mobx'
import { useEffect } from 'react'
import { IncomingCalls } from '#data/chat/calls/IncomingCalls.ts'
import { callTexts } from '#data/chat/calls/texts/index.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { CallIcon, EndCallIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CallButton } from './CallButton.tsx'
import styles from './IncomingCallScreen.module.css'

/**
 * The opener must also reckon with no answer at all, when the screen has closed by itself.
 */
type Props = ScreenProps<{ callId: string; name: string; peerId: string }, 'accept' | 'decline'>

/** Somebody calls. It goes by itself when he gives up, or another phone of the user has taken it. */
export default function IncomingCallScreen({ callId, name: given, peerId, close }: Props) {
  const app = useApp()
  const t = useTexts(callTexts)
  // A caller without a name gets the words for an incoming call as the heading, and the small line
  // above is then left out so that they don't stand there twice.
  const name = given || t.incomingCall
  // biome-ignore lint/correctness/useExhaustiveDependencies: `close` is another one with each picture
  useEffect(() => {
    const incoming = app.get(IncomingCalls)
    // `when` checks at once, so a call that ended before the screen was drawn closes it too. It
    // fires one time at most, and the disposer it returns is the effect's cleanup.
    return when(
      () => incoming.ringing?.callId !== callId,
      () => close(),
    )
  }, [app, callId])
  return (
    <div className={styles.screen}>
      <div className={styles.who}>
        {given && <p className={styles.kind}>{t.incomingCall}</p>}
        <V2ChatAvatar seed={`user:${peerId || name}`} name={given} kind="person" size={128} />
        <h1 className={styles.name} data-lines="4">
          {name}
        </h1>
      </div>
      <div className={styles.answers}>
        <CallButton
          Icon={EndCallIcon}
          label={t.decline}
          look="end"
          testId="v2-call-decline"
          onTap={() => close('decline')}
        />
        <CallButton
          Icon={CallIcon}
          label={t.accept}
          look="accept"
          testId="v2-call-accept"
          onTap={() => close('accept')}
        />
      </div>
    </div>
  )
}
