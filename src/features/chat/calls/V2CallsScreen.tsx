/*
 * The page of past calls, with buttons to call each person again and one to call somebody new. The
 * list is loaded through CallApi and loaded again on pull and whenever a call has come to its end.
 * HistoryRow turns one entry into a row as seen by the signed-in user. New calls go through the
 * picker sheet, and both ways end in v2OpenCall.
 */
import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect } from 'react'
import { Load } from '#core/async/Load.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { CallApi } from '#data/chat/calls/CallApi.ts'
import { CallService } from '#data/chat/calls/CallService.ts'
import { type CallHistoryEntry, callDirection, peerOf } from '#data/chat/calls/callRecords.ts'
import { IncomingCalls } from '#data/chat/calls/IncomingCalls.ts'
import { callTexts } from '#data/chat/calls/texts/index.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { V2Button } from '#kit/controls/Button.tsx'
import { AddCallIcon, CallIcon, CallMadeIcon, CallMissedIcon, CallReceivedIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { formatDayLabel, nearDay } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CallTwoWays } from './CallTwoWays.tsx'
import styles from './calls.module.css'
import { callPicker, v2OpenCall } from './doors.ts'

/**
 * How many calls are asked for; the page has no way to go further back.
 */
const MOST_CALLS = 50
/**
 * The keys are the answers of callDirection, and the same words pick the row's text.
 */
const ICONS = { outgoing: CallMadeIcon, missed: CallMissedIcon, incoming: CallReceivedIcon }

/** The last calls, newest first, and a new one. */
const Calls = observer(function Calls({ close }: ScreenProps<object>) {
  const t = useTexts(callTexts)
  const app = useApp()
  // This is the user's session, not the session of a call.
  const { session } = app
  // Whoever has called, and on whatever page it has ended, stands here afterwards.
  const isQuiet = useCallback(() => !app.get(CallService).isLive && !app.get(IncomingCalls).ringing, [app])
  // The rows keep the order in which the history comes; nothing is sorted here.
  const calls = useLoad((app) => new Load(app, async () => (await app.get(CallApi).history(MOST_CALLS)).calls), [])
  // Just the turn from busy to quiet loads. Ringing that becomes a live call stays busy as long as
  // one of the two holds, so the list is loaded after the call and not at its start. The state at
  // opening doesn't count as a change.
  useEffect(() => reaction(isQuiet, (isQuiet) => isQuiet && void calls.load()), [isQuiet, calls])
  const callSomebody = async () => {
    // Taken before the wait, so that it stands for the user who tapped the button. If another one
    // is signed in when the sheet answers, no call is made in his name.
    const isSame = session.sameAsNow()
    const choice = await open(callPicker)
    // There is no choice when the sheet was closed without one.
    if (choice && isSame()) await v2OpenCall(choice.id, choice.name, choice.video)
  }
  const foot = (
    <PageFoot isPlain>
      <V2Button
        icon={<AddCallIcon />}
        label={t.newCall}
        minHeight={54}
        testId="v2-call-new"
        // The button is free again while the call's screen is open.
        onTap={() => void callSomebody()}
      />
    </PageFoot>
  )
  const nobody = <StateView icon={<CallIcon width={40} />} text={t.noCallsYet} />
  return (
    <V2Page title={t.calls} onBack={close} bottom={foot} onRefresh={calls.load}>
      <div className={styles.list} data-testid="v2-calls-list">
        <LoadView of={calls} empty={nobody} failed={t.callsDidNotLoad}>
          {(calls) => calls.map((entry) => <HistoryRow key={entry.id} call={entry} />)}
        </LoadView>
      </div>
    </V2Page>
  )
})

export default Calls

/**
 * One past call. The row is the same for calls made and received; whom it names depends on who is
 * signed in.
 */
function HistoryRow({ call }: { call: CallHistoryEntry }) {
  const app = useApp()
  const { session } = app
  const t = useTexts(callTexts)
  const dates = useTexts(dateTexts)
  // The same entry is outgoing for one of the two and incoming or missed for the other, so the
  // user's id is needed here and for the peer below.
  const direction = callDirection(call, session.getUserId())
  // Either may be empty: without an id the row has no call buttons, and without a name it shows a
  // dash.
  const { id, name } = peerOf(call, session.getUserId())
  const Icon = ICONS[direction]
  const { startedAt } = call
  // An entry without a start shows just its direction. The present comes from ServerClock, so the
  // day is named by that clock and not by the phone's own.
  const when = startedAt && timeOfCall(dates, startedAt, app.get(ServerClock).now())
  return (
    <Row
      lead={<V2ChatAvatar seed={`user:${id}`} name={name} kind="person" size={44} />}
      title={
        <span className={styles.name} data-missed={direction === 'missed' || undefined} data-lines="2">
          {name || '—'}
        </span>
      }
      sub={
        <span className={styles.how} data-missed={direction === 'missed' || undefined}>
          <Icon width={15} />
          <span>
            {t[direction]}
            {when && ` · ${when}`}
          </span>
        </span>
      }
      trail={
        id && (
          <CallTwoWays
            name={name}
            voiceTestId={`v2-call-voice-${call.id}`}
            videoTestId={`v2-call-video-${call.id}`}
            onCall={(video) => void v2OpenCall(id, name, video)}
          />
        )
      }
      testId={`v2-call-row-${call.id}`}
    />
  )
}

/** A clock that breaks before its "AM" is hard to read. */
function timeOfCall(t: TextsOf<typeof dateTexts>, moment: Date, now: Date): string {
  // Both moments become days first, so that "near" is judged by the calendar: a call at 23:50 is
  // yesterday's at 00:10, though 20 minutes old.
  const [day, today] = [phoneToday(moment), phoneToday(now)]
  // Near days go by their own words, and where nearDay has none the day label steps in. In a clock
  // text such as "9:05 AM" the one space becomes a no-break space.
  return `${nearDay(t, day, today) ?? formatDayLabel(t, day, today)}, ${formatClock12h(moment).replace(' ', '\u00a0')}`
}
