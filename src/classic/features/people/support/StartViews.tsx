import type { SupportStartResult } from '#classic/data/people/support/SupportSessions.ts'
import { Button, PrimaryButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import {
  CallBackIcon,
  CheckIcon,
  HiddenIcon,
  NoNetworkIcon,
  OfflineIcon,
  PlayIcon,
  RefreshIcon,
  ShieldIcon,
  SupportAgentIcon,
  TouchIcon,
} from '#kit/icons.ts'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import styles from './liveHelp.module.css'

interface Props {
  onStart: () => unknown
  onCallBack: () => unknown
}

const CALL_BACK = 'Request a callback instead'

const PROMISES = [
  [HiddenIcon, 'Nothing is shared until you switch on screen sharing'],
  [TouchIcon, 'The agent can only point — they never control your phone'],
  [ShieldIcon, 'Every action is recorded and you can stop any time'],
] as const

export const IntroView = ({ onStart, onCallBack }: Props) => (
  <div className={styles.intro}>
    <span className={styles.badge}>
      <SupportAgentIcon width={48} height={48} aria-hidden="true" />
    </span>
    <h2>Live screen help</h2>
    <p>A support agent guides you inside the app — you stay in control the whole time.</p>
    <ul>
      {PROMISES.map(([Icon, text]) => (
        <li key={text}>
          <IconBox icon={<Icon width={22} height={22} aria-hidden="true" />} tone="var(--accent)" />
          {text}
        </li>
      ))}
    </ul>
    <PrimaryButton icon={<PlayIcon />} label="Start support session" testId="support-start" onTap={onStart} />
    <Button
      look="older"
      kind="outlined"
      icon={<CallBackIcon />}
      label={CALL_BACK}
      testId="support-callback"
      onTap={onCallBack}
    />
  </div>
)

export const ConnectingView = () => (
  <div className={styles.connecting} role="status">
    <span className={styles.turning}>
      <Ring size={24} />
    </span>
    <h2>Connecting to support…</h2>
    <p>This usually takes a moment</p>
  </div>
)

const FAULTS = {
  network: {
    kind: 'noConnection',
    icon: <NoNetworkIcon />,
    title: "Can't reach support",
    text: 'Check your internet connection and try again.',
  },
  server: {
    kind: 'loadError',
    icon: <OfflineIcon />,
    title: 'Something went wrong',
    text: "Our support service couldn't start a session right now. Please try again in a moment.",
  },
} as const

export const StartErrorView = ({
  error,
  onStart,
  onCallBack,
}: Props & { error: Exclude<SupportStartResult, 'ok'> }) => (
  <StateView
    look="older"
    shape="tinted"
    {...FAULTS[error]}
    action={{ label: 'Retry', icon: <RefreshIcon />, testId: 'support-retry', onTap: onStart }}
    action2={{ label: CALL_BACK, testId: 'support-callback', onTap: onCallBack }}
  />
)

export const EndedView = ({ onStart, onClose }: { onStart: () => unknown; onClose: () => void }) => (
  <StateView
    look="older"
    shape="tinted"
    icon={<CheckIcon />}
    title="Session ended"
    text="Thanks for using live help. Need anything else? You can start a fresh session any time."
    action={{ label: 'Start a new session', icon: <SupportAgentIcon />, testId: 'support-again', onTap: onStart }}
    action2={{ label: 'Done', testId: 'support-done', onTap: onClose }}
  />
)
