/*
 * Shows the excise settings in groups and keeps the changes in the page's own state, so they start
 * from the defaults again at the next visit. Switches write to that state directly, while language
 * and time first ask in a dialog and write only when an answer comes back. Rows without an action
 * say that the feature is still to come; others open a short text or the help page. All changes
 * pass through one merging function.
 */
import { type ReactNode, useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import {
  BackupIcon,
  BanknotesIcon,
  BellIcon,
  CheckedShieldIcon,
  CleaningIcon,
  ClockIcon,
  CloudIcon,
  DocumentIcon,
  DownloadIcon,
  EthernetIcon,
  FeedbackIcon,
  HeadsetIcon,
  HelpIcon,
  LanguageIcon,
  LockIcon,
  PoliceBadgeIcon,
  SettingsIcon,
  ShieldIcon,
  StorageIcon,
  TimerIcon,
  WifiIcon,
} from '#kit/icons.ts'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { choose } from '#kit/stack/choose.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { TONES } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'
import { excisePageTexts } from '../texts/index.ts'

/** The settings live as long as the page, and nothing follows from them yet. */
const DEFAULTS = {
  notifications: true,
  biometric: false,
  language: 'languageEnglish' as 'languageEnglish' | 'languageHindi',
  generates: true,
  time: '23:00',
  uploads: false,
}

/**
 * What one tappable row of a group needs. Rows with a switch use SwitchRow instead.
 */
interface EntryProps {
  icon: ReactNode
  title: string
  /**
   * For language and time this is the current value, so it changes after the dialog; elsewhere it
   * is a fixed description.
   */
  sub: string
  /** Without it the row says that there is nothing behind it yet: it may ask for nothing, and claim nothing. */
  onTap?: () => unknown
}

/**
 * The fallback names the row in its message, so one text serves all rows without an action. It
 * applies only when onTap is left out: passing any function, even an empty one, silences the
 * message.
 */
const Entry = ({ icon, title, sub, onTap }: EntryProps) => {
  const t = useTexts(excisePageTexts)
  return (
    <Row
      chevron
      lead={icon}
      title={title}
      sub={sub}
      onTap={onTap ?? (() => SnackbarHelper.showInfo(t.comingSoon(title), 4000))}
    />
  )
}

/**
 * A group has no state of its own; its rows are given as children and get their values from the
 * page.
 */
interface GroupProps {
  icon: ReactNode
  title: string
  children: ReactNode
}

/**
 * The negative margin lets the rows reach 16 pixels further out on each side than the panel's
 * other content.
 */
const Group = ({ icon, title, children }: GroupProps) => (
  <Panel title={title} icon={icon} tone={TONES.blue}>
    <div style={{ marginInline: -16 }}>{children}</div>
  </Panel>
)

export default function ExciseSettings({ close }: ScreenProps<object>) {
  const t = useTexts(excisePageTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // DEFAULTS is shared by all visits and must not be written to; change makes a new object each
  // time.
  const [settings, set] = useState(DEFAULTS)
  // Merges into the settings as they are at that moment, not as they were when the handler was
  // made. If notifications is turned off and a time is then set to "21:30", both changes hold.
  const change = (part: Partial<typeof DEFAULTS>) => set((before) => ({ ...before, ...part }))
  // Builds the props that a SwitchRow gets by spreading. Only the four boolean settings are
  // allowed as names, and the name also ends up in the test id, so renaming a setting changes that
  // too.
  const turn = (name: 'notifications' | 'biometric' | 'generates' | 'uploads') => ({
    isOn: settings[name],
    testId: `excise-setting-${name}`,
    // With a union as computed key TypeScript no longer checks which setting gets the boolean. The
    // type of name is what keeps language and time out.
    onChange: (isOn: boolean) => change({ [name]: isOn }),
  })
  // Leaves the setting alone when the choice is closed without an answer.
  const chooseLanguage = async () => {
    // The values are also keys of the page's texts: the row shows t[settings.language]. A further
    // language therefore needs an option here, a member in the type in DEFAULTS and a text of the
    // same name. The Hindi label is fixed, so it reads the same whatever language the app is in.
    const options = [
      { value: 'languageEnglish', label: t.languageEnglish },
      { value: 'languageHindi', label: 'हिंदी (Hindi)' },
    ] as const
    const language = await choose({ title: t.selectLanguage, options, selected: settings.language })
    if (language) change({ language })
  }
  const chooseTime = async () => {
    // The dialog starts from the time now set. Cancelling and confirming an emptied field both
    // come back as undefined, so the stored time is never empty.
    const time = await askTime(app, settings.time)
    if (time) change({ time })
  }
  return (
    <Page pad="16px 16px 24px" title={common.settings} onBack={close}>
      <ListNote text={t.notConnected} />
      <div className={styles.cards}>
        <Group icon={<SettingsIcon width={24} />} title={t.generalSettings}>
          <SwitchRow label={t.enableNotifications} sub={t.enableNotificationsSub} {...turn('notifications')} />
          <SwitchRow label={t.biometric} sub={t.biometricSub} {...turn('biometric')} />
          <Entry icon={<LanguageIcon />} title={common.language} sub={t[settings.language]} onTap={chooseLanguage} />
        </Group>
        <Group icon={<DocumentIcon width={24} />} title={t.reportSettings}>
          <SwitchRow label={t.reportMaking} sub={t.reportMakingSub} {...turn('generates')} />
          <Entry icon={<ClockIcon />} title={t.generationTime} sub={settings.time} onTap={chooseTime} />
          <SwitchRow label={t.autoUpload} sub={t.autoUploadSub} {...turn('uploads')} />
        </Group>
        <Group icon={<CheckedShieldIcon width={24} />} title={t.licenseAlerts}>
          <Entry icon={<BellIcon />} title={t.alertPeriod} sub={t.alertPeriodSub} />
          <Entry
            icon={<BanknotesIcon />}
            title={t.feeReminders}
            sub={t.feeRemindersSub}
            onTap={() => tell(t.paymentReminders, t.paymentRemindersText)}
          />
        </Group>
        <Group icon={<StorageIcon width={24} />} title={t.dataAndStorage}>
          <Entry icon={<CleaningIcon />} title={t.clearCache} sub={t.clearCacheSub} />
          <Entry icon={<BackupIcon />} title={t.backup} sub={t.backupSub} />
          <Entry icon={<DownloadIcon />} title={t.exportReports} sub={t.exportReportsSub} />
        </Group>
        <Group icon={<CloudIcon width={24} />} title={t.portalIntegration}>
          <Entry icon={<EthernetIcon />} title={t.portalConfiguration} sub={t.portalConfigurationSub} />
          <Entry icon={<WifiIcon />} title={t.testConnection} sub={t.testConnectionSub} />
        </Group>
        <Group icon={<ShieldIcon width={24} />} title={t.security}>
          <Entry icon={<LockIcon />} title={t.changePassword} sub={t.changePasswordSub} />
          <Entry
            icon={<TimerIcon />}
            title={t.sessionTimeout}
            sub={t.sessionTimeoutSub}
            onTap={() => tell(t.sessionTimeout, t.sessionTimeoutText)}
          />
        </Group>
        <Group icon={<HelpIcon width={24} />} title={t.support}>
          <Entry icon={<HelpIcon />} title={t.helpCenter} sub={t.helpCenterSub} onTap={() => showHelp(app)} />
          <Entry
            icon={<HeadsetIcon />}
            title={t.contactSupport}
            sub={t.contactSupportSub}
            onTap={() => tell(t.contactSupport, t.contactSupportText)}
          />
          <Entry icon={<FeedbackIcon />} title={t.sendFeedback} sub={t.sendFeedbackSub} />
        </Group>
        <footer className={styles.foot}>
          <PoliceBadgeIcon width={48} />
          <b>Brevanto</b>
          {t.version}
        </footer>
      </div>
    </Page>
  )
}

/**
 * A page pushed straight onto the stack, without an entry among the screens. Its texts are fetched
 * once before the push and do not follow a later change of language while it is open.
 */
const showHelp = (app: App) => {
  const t = app.get(Bhasha).of(excisePageTexts)
  return pageStack.push<void>({
    as: 'page',
    // close goes directly to the back button, the only control on this page.
    content: (close) => (
      <Page title={t.helpCenter} onBack={close}>
        <StateView text={t.helpSoon} />
      </Page>
    ),
  })
}

/** "07:05" */
const askTime = (app: App, start: string): Promise<string | undefined> => {
  // Only the dialog's label is needed here; the component inside fetches its own texts with hooks.
  const t = app.get(Bhasha).of(excisePageTexts)
  return pageStack.push<string>({
    as: 'dialog',
    shape: { label: t.generationTime },
    // The answer passes through close, which is what settles the promise that the settings page
    // waits for.
    content: (close) => <Time start={start} onAnswer={close} />,
  })
}

/**
 * Edits a copy of the time and hands it back on OK only, so typing does not touch the settings
 * behind the dialog. With "23:00" set, clearing the field and pressing OK answers undefined and
 * "23:00" stays.
 */
function Time({ start, onAnswer }: { start: string; onAnswer: (time?: string) => void }) {
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  // start counts for the first render alone; from then on the field shows what was typed.
  const [time, setTime] = useState(start)
  return (
    <DialogFrame title={t.generationTime}>
      <CustomTextField label={older.time} isLabelHidden isTime value={time} testId="excise-time" onChange={setTime} />
      <CustomButton label={older.ok} testId="excise-time-ok" onTap={() => onAnswer(time || undefined)} />
      <CustomButton kind="outlined" label={common.cancel} onTap={() => onAnswer()} />
    </DialogFrame>
  )
}
