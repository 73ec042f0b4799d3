import { type ReactNode, useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import { Button } from '#kit/controls/Button.tsx'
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
import { Page } from '#kit/layout/Page.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { ExciseBar } from '../ExciseBar.tsx'
import styles from '../excise.module.css'
import { TONES } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'

/** They live as long as the page, and nobody acts on them yet. */
const DEFAULTS = {
  notifications: true,
  biometric: false,
  language: 'English' as 'English' | 'Hindi',
  generates: true,
  time: '23:00',
  uploads: false,
}

interface EntryProps {
  icon: ReactNode
  title: string
  sub: string
  /** Without it the row says that there is nothing behind it yet: it may ask for nothing, and claim nothing. */
  onTap?: () => unknown
}

const Entry = ({ icon, title, sub, onTap }: EntryProps) => (
  <Row
    chevron
    lead={icon}
    title={title}
    sub={sub}
    testId={`excise-setting-${title}`}
    onTap={onTap ?? (() => SnackbarHelper.showInfo(`${title} - Coming soon`, 4000))}
  />
)

interface GroupProps {
  icon: ReactNode
  title: string
  children: ReactNode
}

const Group = ({ icon, title, children }: GroupProps) => (
  <Panel title={title} icon={icon} tone={TONES.blue}>
    <div style={{ marginInline: -16 }}>{children}</div>
  </Panel>
)

export default function ExciseSettings({ close }: ScreenProps<object>) {
  const [settings, set] = useState(DEFAULTS)
  const change = (part: Partial<typeof DEFAULTS>) => set((before) => ({ ...before, ...part }))
  const turn = (name: 'notifications' | 'biometric' | 'generates' | 'uploads') => ({
    isOn: settings[name],
    testId: `excise-setting-${name}`,
    onChange: (isOn: boolean) => change({ [name]: isOn }),
  })
  const chooseLanguage = async () => {
    const options = [
      { value: 'English', label: 'English' },
      { value: 'Hindi', label: 'हिंदी (Hindi)' },
    ] as const
    const language = await choose({ title: 'Select Language', options, selected: settings.language })
    if (language) change({ language })
  }
  const chooseTime = async () => {
    const time = await askTime(settings.time)
    if (time) change({ time })
  }
  return (
    <Page look="older" pad="16px 16px 24px" top={<ExciseBar title="Settings" close={close} />}>
      <ListNote text="These settings are not connected yet." />
      <div className={styles.cards}>
        <Group icon={<SettingsIcon width={24} height={24} />} title="General Settings">
          <SwitchRow
            label="Enable Notifications"
            sub="Receive alerts for compliance updates"
            {...turn('notifications')}
          />
          <SwitchRow label="Biometric Authentication" sub="Use fingerprint or face ID" {...turn('biometric')} />
          <Entry icon={<LanguageIcon />} title="Language" sub={settings.language} onTap={chooseLanguage} />
        </Group>
        <Group icon={<DocumentIcon width={24} height={24} />} title="Report Settings">
          <SwitchRow
            label="Auto-Generate Daily Reports"
            sub="Generate reports automatically at scheduled time"
            {...turn('generates')}
          />
          <Entry icon={<ClockIcon />} title="Report Generation Time" sub={settings.time} onTap={chooseTime} />
          <SwitchRow label="Auto-Upload Reports" sub="Upload reports to portal automatically" {...turn('uploads')} />
        </Group>
        <Group icon={<CheckedShieldIcon width={24} height={24} />} title="License Alerts">
          <Entry icon={<BellIcon />} title="Expiry Alert Period" sub="30 days before expiry" />
          <Entry
            icon={<BanknotesIcon />}
            title="Fee Payment Reminders"
            sub="Remind 7 days before due date"
            onTap={() => tell('Payment Reminders', 'Configure when to receive payment reminders.')}
          />
        </Group>
        <Group icon={<StorageIcon width={24} height={24} />} title="Data & Storage">
          <Entry icon={<CleaningIcon />} title="Clear Cache" sub="Free up storage space" />
          <Entry icon={<BackupIcon />} title="Backup Data" sub="Create a backup of your data" />
          <Entry icon={<DownloadIcon />} title="Export Reports" sub="Export reports as PDF or Excel" />
        </Group>
        <Group icon={<CloudIcon width={24} height={24} />} title="Portal Integration">
          <Entry icon={<EthernetIcon />} title="Portal Configuration" sub="Configure UP Excise Portal settings" />
          <Entry icon={<WifiIcon />} title="Test Connection" sub="Test connection to portal" />
        </Group>
        <Group icon={<ShieldIcon width={24} height={24} />} title="Security">
          <Entry icon={<LockIcon />} title="Change Password" sub="Update your account password" />
          <Entry
            icon={<TimerIcon />}
            title="Session Timeout"
            sub="30 minutes"
            onTap={() => tell('Session Timeout', 'Configure automatic logout time.')}
          />
        </Group>
        <Group icon={<HelpIcon width={24} height={24} />} title="Support">
          <Entry icon={<HelpIcon />} title="Help Center" sub="Get help and support" onTap={showHelp} />
          <Entry
            icon={<HeadsetIcon />}
            title="Contact Support"
            sub="Reach out to our support team"
            onTap={() => tell('Contact Support', 'Phone: 1800-XXX-XXXX\nHours: Mon-Fri, 9 AM - 6 PM')}
          />
          <Entry icon={<FeedbackIcon />} title="Send Feedback" sub="Help us improve the app" />
        </Group>
        <footer className={styles.foot}>
          <PoliceBadgeIcon width={48} height={48} aria-hidden="true" />
          <b>Brevanto</b>
          Version 1.0.0
        </footer>
      </div>
    </Page>
  )
}

const showHelp = () =>
  pageStack.push<void>({
    as: 'page',
    content: (close) => (
      <Page look="older" top={<ExciseBar title="Help Center" close={() => close()} />}>
        <StateView text="Help Center Coming Soon" />
      </Page>
    ),
  })

/** "07:05" */
const askTime = (start: string): Promise<string | undefined> =>
  pageStack.push<string>({
    as: 'dialog',
    shape: { label: 'Report Generation Time' },
    content: (close) => <Time start={start} onAnswer={close} />,
  })

function Time({ start, onAnswer }: { start: string; onAnswer: (time?: string) => void }) {
  const [time, setTime] = useState(start)
  return (
    <DialogFrame look="older" title="Report Generation Time">
      <CustomTextField label="Time" isLabelHidden isTime value={time} testId="excise-time" onChange={setTime} />
      <Button look="older" label="OK" testId="excise-time-ok" onTap={() => onAnswer(time || undefined)} />
      <Button look="older" kind="outlined" label="Cancel" onTap={() => onAnswer()} />
    </DialogFrame>
  )
}
