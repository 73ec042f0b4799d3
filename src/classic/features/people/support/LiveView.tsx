import { observer } from 'mobx-react-lite'
import { memo } from 'react'
import type { SupportChatMessage } from '#classic/data/people/support/SupportChatMessage.ts'
import type { SupportService } from '#classic/data/people/support/SupportService.ts'
import type { OpenedSession } from '#classic/data/people/support/SupportSessions.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { Button } from '#kit/controls/Button.tsx'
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
import { IconBox } from '#kit/layout/IconBox.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { snack } from '#kit/stack/snack.ts'
import { SupportAttachmentList } from './attachments/SupportAttachmentList.tsx'
import styles from './liveHelp.module.css'

interface Props {
  support: SupportService
  session: OpenedSession
}

/** A session that runs: who is in it, what he may, and what both write. */
export const LiveView = observer(function LiveView({ support, session }: Props) {
  const { connected, stillReconnecting, screenConsent: screen, controlConsent: control } = support
  const hasChat = support.agentJoined || support.messages.length > 0
  return (
    <div className={styles.live}>
      {!connected && (
        <Strip tone="warn" icon={<Ring size={16} />} testId="support-reconnecting">
          {stillReconnecting ? 'Still reconnecting — check your internet connection' : 'Reconnecting…'}
        </Strip>
      )}
      <StatusCard support={support} session={session} />
      <SideBySide>
        <SwitchRow
          isCard
          icon={<ScreenShareIcon width={24} height={24} />}
          label="Screen sharing"
          sub="Agent sees this app"
          isOn={screen}
          testId="support-screen"
          onChange={(isOn) => support.setConsent({ screen: isOn, control: isOn && control })}
        />
        <SwitchRow
          isCard
          icon={<TouchIcon width={24} height={24} />}
          label="Guided pointer"
          sub="Agent points where to tap"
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
  const { agentJoined, agentName } = support
  const copy = () =>
    navigator.clipboard.writeText(code).then(
      () => snack('Session code copied', { ms: 1000 }),
      // He can still read it out.
      () => {},
    )
  return (
    <Card pad="4px 4px 12px 14px" testId="support-status">
      <div className={styles.head}>
        <i className={styles.dot} aria-hidden="true" />
        <b>LIVE</b>
        {code && (
          <Tap
            className={styles.code}
            data-reach
            aria-label={`Copy session code ${code}`}
            testId="support-code"
            onTap={copy}
          >
            #{code}
            <CopyIcon width={16} height={16} aria-hidden="true" />
          </Tap>
        )}
        <span className={styles.end}>
          <Button
            look="older"
            kind="text"
            danger
            icon={<CloseIcon />}
            label="End"
            testId="support-end"
            onTap={() => support.endSession()}
          />
        </span>
      </div>
      <div className={styles.agent} role="status">
        <IconBox
          icon={agentJoined ? <SupportAgentIcon width={24} height={24} /> : <HourglassIcon width={24} height={24} />}
          {...(agentJoined && { tone: 'var(--green-deep)', fill: 'var(--good-fill)' })}
        />
        <p>
          <b>{agentJoined ? agentName || 'Support agent' : 'Waiting for an agent…'}</b>
          {agentJoined ? 'Connected and viewing with your consent' : 'Keep this screen open — an agent joins shortly'}
        </p>
      </div>
    </Card>
  )
})

const WaitingHint = () => (
  <div className={styles.hint}>
    <ChatIcon width={40} height={40} aria-hidden="true" />
    <p>Hang tight — a support agent will join shortly.</p>
    <p>You can describe your issue below so they see it the moment they join.</p>
  </div>
)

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

const ChatLine = memo(function ChatLine({ message }: { message: SupportChatMessage }) {
  const { isSystem, fromAgent, text, attachments, isWaiting } = message
  if (isSystem) return <p className={styles.note}>{text}</p>
  return (
    <div className={styles.bubble} data-own={!fromAgent || undefined} data-testid="support-line">
      {text && <p>{text}</p>}
      <SupportAttachmentList attachments={attachments} />
      {isWaiting && (
        <small>
          <ClockIcon width={14} height={14} aria-hidden="true" /> Not sent
        </small>
      )}
    </div>
  )
})
