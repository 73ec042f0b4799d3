/*
 * Draws a support session while it runs: a strip when the connection is lost, a card with the
 * session code and the agent, two consent switches, and below them the chat or a hint to wait.
 * What changes lives in the SupportService that is handed down, and nothing here keeps a copy of
 * it. The observer components read its fields while they render, so a change there redraws them.
 * The user's taps go back the other way, through setConsent and endSession.
 */
import { observer } from 'mobx-react-lite'
import { memo } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import type { SupportChatMessage } from '#data/people/support/SupportChatMessage.ts'
import type { SupportService } from '#data/people/support/SupportService.ts'
import type { OpenedSession } from '#data/people/support/SupportSessions.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  ChatIcon,
  ClockIcon,
  CloseIcon,
  CopyIcon,
  HourglassIcon,
  ScreenShareIcon,
  SupportAgentIcon,
  TouchIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { snack } from '#kit/stack/snack.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { copyText } from '#platform/copyText.ts'
import { SupportAttachmentList } from './attachments/SupportAttachmentList.tsx'
import styles from './liveHelp.module.css'
import { supportTexts } from './texts/index.ts'

interface Props {
  support: SupportService
  session: OpenedSession
}

/** A session that runs: who is in it, what he may, and what both write. */
export const LiveView = observer(function LiveView({ support, session }: Props) {
  const t = useTexts(supportTexts)
  // Pointing needs a shared screen, and both consents travel together in one setConsent call.
  // Turning the screen off therefore withdraws control too: with both on, the first switch sends
  // screen false and control false. Without that "isOn && control", control would stay granted
  // behind a switch that is disabled while the screen is off.
  const { connected, stillReconnecting, screenConsent: screen, controlConsent: control } = support
  // Either one is enough: an agent who has joined gets the chat log even while it is empty, and a
  // message written before he comes already replaces the hint.
  const hasChat = support.agentJoined || support.messages.length > 0
  return (
    <div className={styles.live}>
      {!connected && (
        <Strip tone="warn" icon={<Ring size={16} />} testId="support-reconnecting">
          {stillReconnecting ? t.stillReconnecting : t.reconnecting}
        </Strip>
      )}
      <StatusCard support={support} session={session} />
      <SideBySide>
        <SwitchRow
          isCard
          icon={<ScreenShareIcon width={24} />}
          label={t.screenSharing}
          sub={t.agentSees}
          isOn={screen}
          testId="support-screen"
          onChange={(isOn) => support.setConsent({ screen: isOn, control: isOn && control })}
        />
        <SwitchRow
          isCard
          icon={<TouchIcon width={24} />}
          label={t.guidedPointer}
          sub={t.agentPoints}
          isOn={control}
          disabled={!screen}
          testId="support-control"
          onChange={(isOn) => support.setConsent({ screen, control: isOn })}
        />
      </SideBySide>
      {hasChat ? <ChatList support={support} /> : <WaitingHint />}
    </div>
  )
})

const StatusCard = observer(function StatusCard({ support, session: { code } }: Props) {
  const t = useTexts(supportTexts)
  // The name falls back with || and not ??, so an agent who joined with an empty name is shown as
  // t.agent as well.
  const { agentJoined, agentName } = support
  // Copies the bare code, without the # that the chip draws in front of it. The notice waits for
  // the result, so it never claims a copy that failed.
  const copy = async () => {
    // Where the phone can’t copy it, he can still read the code out.
    if (await copyText(code)) snack(t.codeCopied, { ms: 1000 })
  }
  return (
    <Card pad="4px 4px 12px 14px" testId="support-status">
      <div className={styles.head}>
        <i className={styles.dot} aria-hidden="true" />
        <b>{t.live}</b>
        {code && (
          <Tap className={styles.code} data-reach aria-label={t.copyCode(code)} testId="support-code" onTap={copy}>
            #{code}
            <CopyIcon width={16} />
          </Tap>
        )}
        <span className={styles.end}>
          <CustomButton
            kind="text"
            danger
            icon={<CloseIcon />}
            label={t.end}
            testId="support-end"
            onTap={() => support.endSession()}
          />
        </span>
      </div>
      <div className={styles.agent} role="status">
        <IconBox
          icon={agentJoined ? <SupportAgentIcon width={24} /> : <HourglassIcon width={24} />}
          {...(agentJoined && { tone: 'var(--green-deep)', fill: 'var(--good-fill)' })}
        />
        <p>
          <b>{agentJoined ? agentName || t.agent : t.waitingForAgent}</b>
          {agentJoined ? t.connected : t.keepOpen}
        </p>
      </div>
    </Card>
  )
})

function WaitingHint() {
  const t = useTexts(supportTexts)
  return (
    <div className={styles.hint}>
      <ChatIcon width={40} />
      <p>{t.hangTight}</p>
      <p>{t.describeMeanwhile}</p>
    </div>
  )
}

/**
 * Keyed by message id, so lines that are there already keep their elements when another one is
 * added.
 */
const ChatList = observer(function ChatList({ support }: { support: SupportService }) {
  return (
    <div className={styles.chat} role="log" data-testid="support-chat">
      <div>
        {support.messages.map((message) => (
          <ChatLine key={message.id} message={message} />
        ))}
      </div>
    </div>
  )
})

/**
 * Memoised but not an observer: it draws again when it gets another message object. A change such
 * as isWaiting turning false must come as a new object, since a field altered in place would go
 * unnoticed here.
 */
const ChatLine = memo(function ChatLine({ message }: { message: SupportChatMessage }) {
  const common = useTexts(commonTexts)
  const { isSystem, fromAgent, text, attachments, isWaiting } = message
  // A system message is a plain note: its attachments, its sender and its waiting mark are not
  // drawn.
  if (isSystem) return <p className={styles.note}>{text}</p>
  // React would write a false data attribute out as "false", and a style that asks only whether
  // data-own is present would still match. With undefined the attribute is left off the agent's
  // lines.
  return (
    <div className={styles.bubble} data-own={!fromAgent || undefined} data-testid="support-line">
      {text && <p>{text}</p>}
      <SupportAttachmentList attachments={attachments} />
      {isWaiting && (
        <small>
          <ClockIcon width={14} /> {common.notSent}
        </small>
      )}
    </div>
  )
})
