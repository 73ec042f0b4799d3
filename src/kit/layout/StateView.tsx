import type { ReactNode } from 'react'
import type { LookName } from '#kit/theme/LookName.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button } from '../controls/Button.tsx'
import { BvLink } from '../controls/BvLink.tsx'
import { BubblesIcon, ErrorMarkIcon, OfficeIcon, RefreshIcon } from '../icons.ts'
import styles from './StateView.module.css'
import { layoutTexts } from './texts/index.ts'

interface StateAction {
  readonly label: string
  readonly onTap: () => unknown
  readonly icon?: ReactNode
  readonly testId?: string | undefined
}

export interface StateViewProps {
  /** What it is about. It decides the tint, and an error is read aloud at once. */
  kind?: 'noData' | 'noResults' | 'noConnection' | 'loadError' | 'noPermission' | 'noInformation'
  icon?: ReactNode
  title?: ReactNode
  text?: ReactNode
  action?: StateAction | undefined
  action2?: StateAction | undefined
  look?: LookName
  testId?: string | undefined
}

type Shape = 'plain' | 'tinted' | 'retry' | 'stepwise'

/** In place of content: nothing is there, or it couldn't be loaded. */
export const StateView = ({ kind = 'noData', shape = 'plain', ...props }: StateViewProps & { shape?: Shape }) => (
  <div
    className={`${styles.state} ${styles[shape] ?? ''}`}
    data-kind={kind}
    data-look={props.look}
    role={kind === 'loadError' ? 'alert' : undefined}
    data-testid={props.testId}
  >
    {props.icon && (
      <span className={styles.icon} aria-hidden="true">
        {props.icon}
      </span>
    )}
    {props.title && <h2 className={styles.title}>{props.title}</h2>}
    {props.text && <p className={styles.text}>{props.text}</p>}
    {props.action && (
      <div className={styles.button}>
        <Button {...props.action} look={props.look} accent={shape === 'tinted' ? 'var(--state)' : undefined} />
      </div>
    )}
    {props.action2 && (
      <div className={styles.button}>
        <Button {...props.action2} look={props.look} kind="text" />
      </div>
    )}
  </div>
)

/** An icon in a tinted circle; the action shows only when it is whole. */
export const ModernEmptyState = (props: Omit<StateViewProps, 'look'>) => (
  <StateView {...props} look="older" shape="tinted" />
)

interface EmptyListStateProps {
  title: string
  message: string
  icon: ReactNode
  onAdd?: () => unknown
  testId?: string
}

/** An empty list, with "Add New" when something can be added. */
export function EmptyListState({ title, message, icon, onAdd, testId }: EmptyListStateProps) {
  const { addNew } = useTexts(layoutTexts)
  const action = onAdd && { label: addNew, onTap: onAdd, testId }
  return <ModernEmptyState title={title} text={message} icon={icon} action={action} />
}

interface ModernRetryWidgetProps {
  title: string
  subtitle?: string
  onRetry: () => unknown
  testId?: string
}

/** What failed to load, and another try. */
export function ModernRetryWidget({ title, subtitle, onRetry, testId }: ModernRetryWidgetProps) {
  const { tryAgain } = useTexts(layoutTexts)
  return (
    <StateView
      kind="loadError"
      shape="retry"
      look="older"
      icon={<ErrorMarkIcon width={48} />}
      title={title}
      text={subtitle}
      action={{ label: tryAgain, onTap: onRetry, icon: <RefreshIcon />, testId }}
    />
  )
}

interface EmptyStateProps {
  title: string
  message: string
  Icon?: typeof OfficeIcon
}

/** Comes in step by step. */
export const EmptyStateWidget = ({ title, message, Icon = OfficeIcon }: EmptyStateProps) => (
  <StateView shape="stepwise" look="older" icon={<Icon width={80} />} title={title} text={message} />
)

interface BvKhaliProps {
  message: string
  icon: ReactNode
  action?: StateAction | undefined
  action2?: StateAction | undefined
  testId?: string
}

/** The chat-first screens' empty place; what can be done are links. */
export const BvKhali = ({ message, icon, action, action2, testId }: BvKhaliProps) => (
  <div className={`${styles.state} ${styles.chat}`} data-look="bv" data-testid={testId}>
    <span className={styles.icon} aria-hidden="true">
      {icon}
    </span>
    <p className={styles.text}>{message}</p>
    {action && <BvLink text={action.label} fontSize={13} testId={action.testId} onTap={action.onTap} />}
    {action2 && <BvLink text={action2.label} fontSize={13} testId={action2.testId} onTap={action2.onTap} />}
  </div>
)

interface KhaliProps {
  message: string
  onRetry?: (() => unknown) | undefined
  testId?: string
  retryTestId?: string
}

/** An empty chat list. It fills its place, so that it can be pulled to refresh. */
export const Khali = ({ message, onRetry, testId, retryTestId }: KhaliProps) => (
  <div className={`${styles.state} ${styles.khali}`} data-look="bv" data-testid={testId}>
    <span className={styles.icon} aria-hidden="true">
      <BubblesIcon width={44} />
    </span>
    <p className={styles.text}>{message}</p>
    {onRetry && (
      <div className={styles.button}>
        <Button label="दोबारा कोशिश" kind="outlined" look="bv" testId={retryTestId} onTap={onRetry} />
      </div>
    )}
  </div>
)
