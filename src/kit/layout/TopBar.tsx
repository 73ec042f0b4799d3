import type { ReactNode } from 'react'
import type { LookName } from '#kit/theme/LookName.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Tap } from '../controls/Tap.tsx'
import { BackIcon } from '../icons.ts'
import shared from '../theme/shared.module.css'
import styles from './TopBar.module.css'

interface TopBarProps {
  title: ReactNode
  subtitle?: ReactNode
  onBack?: (() => void) | undefined
  actions?: ReactNode
  /** Tabs or a search field under the title. */
  below?: ReactNode
  center?: boolean
  look?: LookName
  backTestId?: string
  testId?: string
}

type Shape = 'plain' | 'app' | 'section'

/** The bar at the top of a screen, clear of the phone's own. */
export function TopBar({ shape = 'plain', ...props }: TopBarProps & { shape?: Shape }) {
  const { title, subtitle, onBack, actions, below, center, look, backTestId, testId } = props
  return (
    <header
      className={`${styles.bar} ${styles[shape] ?? ''}`}
      data-look={look}
      data-center={center || undefined}
      data-testid={testId}
    >
      <div className={styles.row}>
        {onBack && <BackButton onBack={onBack} testId={backTestId} />}
        <div className={styles.words}>
          <h1 className={styles.title} data-small={subtitle ? '' : undefined}>
            {title}
          </h1>
          {subtitle && <div className={styles.subtitle}>{subtitle}</div>}
        </div>
        {actions && <div className={styles.actions}>{actions}</div>}
      </div>
      {below}
    </header>
  )
}

export function BackButton({ onBack, testId }: { onBack: () => void; testId?: string | undefined }) {
  return (
    <Tap className={styles.back} aria-label={useTexts(commonTexts).back} testId={testId} onTap={onBack}>
      <BackIcon width={26} />
    </Tap>
  )
}

/** The newer screens' bar; its action is one button. */
export const V2Header = (props: Omit<TopBarProps, 'below' | 'center' | 'look'>) => <TopBar {...props} look="v2" />

/** The older screens' bar: centred, with a hairline unless tabs stand below. */
export const CustomAppBar = (props: Omit<TopBarProps, 'center' | 'look'>) => (
  <TopBar {...props} look="older" center shape="app" />
)

/** A round button and a centred title on one line. */
export const SectionScreenHeader = (props: Omit<TopBarProps, 'center' | 'below' | 'look'>) => (
  <TopBar {...props} look="older" center shape="section" />
)

interface InboxHeaderProps {
  title: string
  /** The button that chooses the shop. */
  scope: ReactNode
  actions?: ReactNode
  testId?: string
}

/** Names the view and carries the button that chooses the shop; a long title never pushes that off. */
export const InboxHeader = ({ title, scope, actions, testId }: InboxHeaderProps) => (
  <header className={`${styles.bar} ${styles.inbox}`} data-look="v2" data-testid={testId}>
    <div className={styles.row}>
      <h1 className={styles.title}>{title}</h1>
      <div className={shared.rest}>{scope}</div>
      {actions}
    </div>
  </header>
)
