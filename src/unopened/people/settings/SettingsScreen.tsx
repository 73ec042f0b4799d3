/*
 * Draws the older settings page: profile, theme choice, the entries that the user's role may see,
 * and the logout. hubEntries decides which entries there are, ICONS gives each its picture and
 * hubPlaces its tap, all joined by the entry's id. The page, the profile card and the theme choice
 * observe their own data, so a new theme key concerns the theme buttons and not the lists of
 * entries.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { EntryTile } from '#classic/kit/layout/EntryTile.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { userDisplayName } from '#data/people/account/userDisplayName.ts'
import { confirmSignOut } from '#features/people/settings/confirmSignOut.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  AnalyticsIcon,
  AssessmentIcon,
  BankIcon,
  BellIcon,
  BriefcaseIcon,
  BugIcon,
  CallIcon,
  DashboardIcon,
  DevicesIcon,
  GivingIcon,
  HelpIcon,
  InfoIcon,
  LabelIcon,
  LogOutIcon,
  LongReceiptIcon,
  MoonIcon,
  PeopleIcon,
  ShieldIcon,
  ShopIcon,
  SnowflakeIcon,
  SparkleIcon,
  SunIcon,
  TickedLinesIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { profileScreen } from '#unopened/people/account/screens.ts'
import { type HubEntry, type HubEntryId, hubEntries } from './hubEntries.ts'
import { hubPlaces } from './hubPlaces.ts'
import styles from './settings.module.css'
import { showAbout, versionOf } from './showAbout.tsx'
import { ThemeProvider } from './ThemeProvider.ts'

/**
 * Typed over each entry id, so an entry added to hubEntries doesn't compile until it has an icon
 * here.
 */
const ICONS: Record<HubEntryId, typeof BellIcon> = {
  shops: ShopIcon,
  users: PeopleIcon,
  expenseHeaders: LongReceiptIcon,
  stockSetup: SparkleIcon,
  brandShortcuts: LabelIcon,
  vendors: BriefcaseIcon,
  bankAccounts: BankIcon,
  expenses: LongReceiptIcon,
  notifications: BellIcon,
  teamCalls: CallIcon,
  security: ShieldIcon,
  linkedDevices: DevicesIcon,
  financeMatrix: DashboardIcon,
  tips: GivingIcon,
  purchaReport: AssessmentIcon,
  physicalAudit: TickedLinesIcon,
  theftDetection: ShieldIcon,
  help: HelpIcon,
  debugLogs: BugIcon,
  loggingDashboard: AnalyticsIcon,
}

export default observer(function SettingsScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const { user } = app.get(AuthProvider)
  // Without a user the role is "", which still passes the rules that shut out only the salesman;
  // "shops" and "vendors" are therefore shown.
  const entries = hubEntries(user?.role ?? '')
  // "About Brevanto" is written out here and isn't an entry of hubEntries, because its subtitle
  // and its tap need the app. It stands above the other About entries for every role.
  return (
    <Page testId="settings" title="सेटिंग" onBack={close}>
      <div className={styles.hub}>
        <ProfileCard />
        <HomeSectionHeader title="Appearance" />
        <Themes />
        <HomeSectionHeader title="General" />
        <Entries of={entries.general} />
        <HomeSectionHeader title="Advanced Features" />
        <Entries of={entries.advanced} />
        <HomeSectionHeader title="About" />
        <EntryTile
          Icon={InfoIcon}
          title="About Brevanto"
          sub={versionOf(app)}
          testId="hub-about"
          onTap={() => showAbout(app)}
        />
        <Entries of={entries.about} />
        <div className={styles.end}>
          <CustomButton
            kind="outlined"
            danger
            minHeight={54}
            icon={<LogOutIcon />}
            label="Logout"
            testId="hub-logout"
            onTap={() => confirmSignOut(app)}
          />
        </div>
      </div>
    </Page>
  )
})

/**
 * The id ties everything together: "vendors" takes its icon from ICONS, its tap from hubPlaces and
 * gets the test id "hub-vendors".
 */
const Entries = ({ of }: { of: readonly HubEntry[] }) =>
  of.map(({ id, title, sub }) => (
    <EntryTile key={id} Icon={ICONS[id]} title={title} sub={sub} testId={`hub-${id}`} onTap={hubPlaces[id]} />
  ))

const ProfileCard = observer(function ProfileCard() {
  const { user } = useApp().get(AuthProvider)
  // Without a user there is no name, and the initials fall back to "U". The spread below splits by
  // code points, so a character made of two UTF-16 units isn't cut in half: "owner" gives "OW".
  // The role's underscores become spaces for the tag.
  const name = user && userDisplayName(user)
  return (
    <Card pad={14} testId="hub-profile" onTap={() => open(profileScreen)}>
      <Row
        inCard
        chevron
        lead={
          <span className={styles.initials} aria-hidden="true">
            {[...(name || 'U')].slice(0, 2).join('').toUpperCase()}
          </span>
        }
        title={name ?? 'User'}
        sub={[
          user?.email,
          <Tag
            key="role"
            shape="pill"
            label={user?.role.replaceAll('_', ' ') || 'User'}
            ink="var(--on-accent)"
            fill="var(--accent)"
          />,
        ]}
      />
    </Card>
  )
})

/**
 * The key is what gets saved, so renaming one would leave phones that kept the old key with no
 * button pressed. The tone and fill reach the stylesheet as the custom properties --tone and
 * --fill.
 */
const THEMES = [
  { key: 'warm_white', label: 'Warm White', Icon: SunIcon, tone: 'var(--amber-live)', fill: 'var(--bv-warn-wash)' },
  { key: 'light', label: 'Cool White', Icon: SnowflakeIcon, tone: 'var(--blue-live)', fill: 'var(--surface)' },
  { key: 'dark', label: 'Dark', Icon: MoonIcon, tone: 'var(--violet-live)', fill: 'var(--plate)' },
] as const

/** The choice is kept, and other phones of his may follow it. This app is always light. */
const Themes = observer(function Themes() {
  // A tap writes themeKey through setTheme, and reading it here moves the pressed mark. data-dark
  // is set on the dark button alone, as undefined leaves the attribute out.
  const theme = useApp().get(ThemeProvider)
  return (
    <fieldset className={styles.themes} aria-label="Appearance">
      {THEMES.map(({ key, label, Icon, tone, fill }) => (
        <Tap
          key={key}
          className={styles.theme}
          style={{ '--tone': tone, '--fill': fill } as CSSProperties}
          data-dark={key === 'dark' || undefined}
          aria-pressed={key === theme.themeKey}
          testId={`theme-${key}`}
          onTap={() => theme.setTheme(key)}
        >
          <Icon width={22} />
          {label}
        </Tap>
      ))}
    </fieldset>
  )
})
