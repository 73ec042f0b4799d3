/*
 * The views around a live session: the introduction, the wait while it connects, a start that
 * failed, and the end. They hold no state and decide nothing about which of them is due; whoever
 * renders them chooses and passes the handlers in. Starting again after an error uses the same
 * onStart as the first attempt, and a callback is offered both before the start and after a
 * failure.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import type { SupportStartResult } from '#data/people/support/SupportSessions.ts'
import { CustomButton, PrimaryButton } from '#kit/controls/Button.tsx'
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
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './liveHelp.module.css'
import { supportTexts } from './texts/index.ts'

/**
 * The results are typed unknown because nothing here reads them, so an async handler fits as well
 * as a plain one.
 */
interface Props {
  onStart: () => unknown
  onCallBack: () => unknown
}

/**
 * The second entry is a key of supportTexts, not the text itself. "as const" keeps it literal, so
 * t[text] is type-checked, and it serves as the React key too, so it must not repeat.
 */
const PROMISES = [
  [HiddenIcon, 'promiseShared'],
  [TouchIcon, 'promisePoint'],
  [ShieldIcon, 'promiseStop'],
] as const

export function IntroView({ onStart, onCallBack }: Props) {
  const t = useTexts(supportTexts)
  return (
    <div className={styles.intro}>
      <span className={styles.badge}>
        <SupportAgentIcon width={48} />
      </span>
      <h2>{t.liveScreenHelp}</h2>
      <p>{t.liveExplained}</p>
      <ul>
        {PROMISES.map(([Icon, text]) => (
          <li key={text}>
            <IconBox icon={<Icon width={22} />} tone="var(--accent)" />
            {t[text]}
          </li>
        ))}
      </ul>
      <PrimaryButton icon={<PlayIcon />} label={t.startSession} testId="support-start" onTap={onStart} />
      <CustomButton
        kind="outlined"
        icon={<CallBackIcon />}
        label={t.callbackInstead}
        testId="support-callback"
        onTap={onCallBack}
      />
    </div>
  )
}

export function ConnectingView() {
  const t = useTexts(supportTexts)
  return (
    <div className={styles.connecting} role="status">
      <span className={styles.turning}>
        <Ring size={24} />
      </span>
      <h2>{t.connecting}</h2>
      <p>{t.takesAMoment}</p>
    </div>
  )
}

/**
 * Keyed by the start results other than 'ok'. A further result added to that type needs an entry
 * here, or the lookup in StartErrorView no longer type-checks.
 */
const FAULTS = {
  network: {
    kind: 'noConnection',
    icon: <NoNetworkIcon />,
    title: 'notReached',
    text: 'checkInternet',
  },
  server: {
    kind: 'loadError',
    icon: <OfflineIcon />,
    title: 'wentWrong',
    text: 'notStarted',
  },
} as const

export function StartErrorView({ error, onStart, onCallBack }: Props & { error: Exclude<SupportStartResult, 'ok'> }) {
  const t = useTexts(supportTexts)
  const common = useTexts(commonTexts)
  // The spread has to come first. For 'server' it brings the title 'wentWrong', which is a text
  // key, and the line after it puts t.wentWrong in its place; the other way round the user would
  // read the raw key.
  return (
    <StateView
      shape="tinted"
      {...FAULTS[error]}
      title={t[FAULTS[error].title]}
      text={t[FAULTS[error].text]}
      action={{ label: common.retry, icon: <RefreshIcon />, testId: 'support-retry', onTap: onStart }}
      action2={{ label: t.callbackInstead, testId: 'support-callback', onTap: onCallBack }}
    />
  )
}

export function EndedView({ onStart, onClose }: { onStart: () => unknown; onClose: () => void }) {
  const t = useTexts(supportTexts)
  const common = useTexts(commonTexts)
  return (
    <StateView
      shape="tinted"
      icon={<CheckIcon />}
      title={t.sessionEnded}
      text={t.thanks}
      action={{ label: t.startAgain, icon: <SupportAgentIcon />, testId: 'support-again', onTap: onStart }}
      action2={{ label: common.done, testId: 'support-done', onTap: onClose }}
    />
  )
}
