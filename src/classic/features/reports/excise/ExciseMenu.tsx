import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { showDrawer } from '#classic/kit/stack/showDrawer.tsx'
import { tell } from '#classic/kit/stack/tell.tsx'
import {
  AnalyticsIcon,
  BanknotesIcon,
  CheckedShieldIcon,
  DashboardIcon,
  DocumentIcon,
  HelpIcon,
  InfoIcon,
  NotificationsIcon,
  PoliceBadgeIcon,
  QrIcon,
  SettingsIcon,
} from '#kit/icons.ts'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { useApp } from '#l10n/useApp.ts'
import styles from './excise.module.css'
import { shownScore, TONES, tint } from './exciseFigures.ts'

/** The number of a page of the home, or what opens over it. */
type Place = number | 'settings' | 'about' | undefined
type Entry = readonly [title: string, sub: string, icon: ReactNode, place: Place]

const ENTRIES: readonly (readonly Entry[])[] = [
  [
    ['Dashboard', 'Compliance overview', <DashboardIcon key="" />, 0],
    ['Licenses', 'Manage licenses', <CheckedShieldIcon key="" />, 1],
    ['Daily Reports', 'Generate & upload', <DocumentIcon key="" />, 2],
    ['Security Codes', 'Scan & manage', <QrIcon key="" />, 3],
    ['Analytics', 'Insights & trends', <AnalyticsIcon key="" />, 4],
  ],
  [
    ['Payments', 'Fee payments', <BanknotesIcon key="" />, undefined],
    ['Notifications', 'Alerts & reminders', <NotificationsIcon key="" />, undefined],
    ['Help & Support', 'Get assistance', <HelpIcon key="" />, undefined],
  ],
  [
    ['Settings', 'App configuration', <SettingsIcon key="" />, 'settings'],
    ['About', 'Version 1.0.0', <InfoIcon key="" />, 'about'],
  ],
]

export const showExciseMenu = (): Promise<Place> =>
  showDrawer<NonNullable<Place>>('Excise', (close) => (
    <>
      <MenuHead />
      {ENTRIES.map((group) => (
        <div key={group[0]![0]} className={styles.group}>
          {group.map(([title, sub, icon, place]) => (
            <Row
              key={title}
              lead={icon}
              title={title}
              sub={sub}
              testId={`excise-menu-${title}`}
              onTap={() => close(place)}
            />
          ))}
        </div>
      ))}
    </>
  ))

const MenuHead = observer(function MenuHead() {
  const { value } = useApp().get(ExciseProvider).dashboard
  return (
    <header className={styles.head} data-testid="excise-menu-head">
      <PoliceBadgeIcon width={40} height={40} aria-hidden="true" />
      <strong>UP Excise</strong>
      <span>{value ? `Compliance: ${shownScore(value.complianceScore)}%` : 'Loading...'}</span>
    </header>
  )
})

const FEATURES = [
  'License Management',
  'Auto-Generate Daily Reports',
  'Security Code Tracking',
  'Compliance Monitoring',
  'Portal Integration',
]

export const showAbout = () =>
  tell(
    'Brevanto',
    <>
      <p>1.0.0</p>
      <p>Complete UP Excise compliance management solution for liquor shops.</p>
      <p>{['Features:', ...FEATURES.map((feature) => `• ${feature}`)].join('\n')}</p>
    </>,
    {
      icon: <IconBox icon={<PoliceBadgeIcon width={32} height={32} />} tone={TONES.blue} fill={tint(TONES.blue)} />,
      button: 'Close',
      testId: 'excise-about',
    },
  )
