/*
 * Shows the call history one page at a time, with buttons to the page before and after, and opens
 * a call from a tile. The page number picks a `Load` from `CallHistory`, an effect starts it, and
 * `LoadView` shows its state. Being an observer, the screen draws again when the loaded value
 * changes. Each entry becomes a tile, which works out the other person and the direction from the
 * signed-in user's id.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type CallHistoryEntry, isOutgoing, peerOf } from '#data/chat/calls/callRecords.ts'
import { callTexts } from '#data/chat/calls/texts/index.ts'
import { v2OpenCall } from '#features/chat/calls/doors.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CallIcon, CallMadeIcon, CallReceivedIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CALLS_ON_A_PAGE, CallHistory } from './CallHistory.ts'
import styles from './calls.module.css'
import { historyLine, historyTime, isMissed, pageCount } from './teammate.ts'
import { olderCallTexts } from './texts/index.ts'

export default observer(function CallHistoryScreen({ close }: ScreenProps<object>) {
  const t = useTexts(olderCallTexts)
  const { noCallsYet } = useTexts(callTexts)
  const { retry } = useTexts(commonTexts)
  const [page, setPage] = useState(1)
  // The same page number gives the same `Load`, so going back to a page finds the value it already
  // had.
  const calls = useApp().get(CallHistory).at({ page })
  // Runs on opening and whenever the page changes, also for a page seen before. `void` keeps the
  // promise from React, which would take a returned value for a cleanup function.
  useEffect(() => void calls.load(), [calls])
  // The total counts as 0 until this page has loaded.
  const count = pageCount(calls.value?.total ?? 0, CALLS_ON_A_PAGE)
  // `Boolean` matters: a bare length of 0 would be drawn as "0". There is no pager while a first
  // load runs or when the page is empty. On page 1 the back button gets no `onTap`, and on the
  // last page the forward button gets none.
  const pager = Boolean(calls.value?.calls.length) && (
    <div className={styles.pager}>
      <CustomButton kind="text" label={`‹ ${t.prev}`} onTap={page > 1 ? () => setPage(page - 1) : undefined} />
      <span>{t.pageOf(page, count)}</span>
      <CustomButton kind="text" label={`${t.next} ›`} onTap={page < count ? () => setPage(page + 1) : undefined} />
    </div>
  )
  return (
    <Page title={t.callHistory} onBack={close} bottom={pager} onRefresh={calls.load}>
      <LoadView of={calls} failed={t.historyDidNotLoad} retry={retry}>
        {({ calls }) =>
          calls.length > 0 ? (
            <div className={styles.list}>
              {calls.map((call) => (
                <HistoryTile key={call.id} call={call} />
              ))}
            </div>
          ) : (
            <StateView icon={<CallIcon width={56} />} text={noCallsYet} />
          )
        }
      </LoadView>
    </Page>
  )
})

function HistoryTile({ call }: { call: CallHistoryEntry }) {
  const app = useApp()
  const { session } = app
  const { unknown } = useTexts(olderCallTexts)
  const me = session.getUserId()
  const { id, name } = peerOf(call, me)
  const isOut = isOutgoing(call, me)
  const Icon = isOut ? CallMadeIcon : CallReceivedIcon
  // Missed is asked first and wins over the direction, while the icon goes by the direction alone.
  const kind = isMissed(call) ? 'missed' : isOut ? 'outgoing' : 'incoming'
  // A tap needs both id and name. A call without a name shows the `unknown` text and does nothing
  // when tapped.
  return (
    <Tap className={styles.tile} onTap={id && name ? () => void v2OpenCall(id, name) : undefined}>
      <span className={styles.way} data-kind={kind}>
        <Icon width={20} />
      </span>
      <span className={styles.words}>
        <b>{name || unknown}</b>
        <span className={styles.facts}>{historyLine(call)}</span>
      </span>
      <span className={styles.when}>
        {historyTime(call, app.get(ServerClock).now())}
        <CallIcon width={18} />
      </span>
    </Tap>
  )
}
