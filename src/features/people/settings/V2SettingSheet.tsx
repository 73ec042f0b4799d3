/*
 * Shows the settings as a sheet of rows. settingPlaces says which entries this user gets, in what
 * order and where each leads; the icon and the label are added here by the entry's id. A tap
 * doesn't run the entry's action: it closes the sheet with that action as the result, and whoever
 * opened the sheet runs it.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { notificationTexts } from '#features/chat/notifications/screens.ts'
import { linkTexts } from '#features/people/linked-desktops/screens.ts'
import { toolTexts } from '#features/tools/screens.ts'
import {
  AppsIcon,
  BankIcon,
  BanknotesIcon,
  ComputerIcon,
  GroupIcon,
  LanguageIcon,
  LogOutIcon,
  NotificationsIcon,
  PersonIcon,
  ReceiptIcon,
  StockIcon,
} from '#kit/icons.ts'
import { SettingEntryRow } from '#kit/layout/SettingEntryRow.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ChosenSetting } from './screens.ts'
import { settingPlaces } from './settingPlaces.ts'
import type { SettingId } from './settingsEntries.ts'
import styles from './sheets.module.css'
import { settingTexts } from './texts/index.ts'

/**
 * The Record type makes the compiler ask for an icon as soon as SettingId gets a new member.
 */
const ICONS: Record<SettingId, ReactNode> = {
  profile: <PersonIcon />,
  notifications: <NotificationsIcon />,
  bhasha: <LanguageIcon />,
  team: <GroupIcon />,
  bank: <BankIcon />,
  godam: <StockIcon />,
  nakad: <BanknotesIcon />,
  tools: <AppsIcon />,
  desktop: <ComputerIcon />,
  log: <ReceiptIcon />,
  bahar: <LogOutIcon />,
}

export default observer(function V2SettingSheet({ close }: ScreenProps<object, ChosenSetting>) {
  const app = useApp()
  // All labels are fetched before the rows are built. The number of rows can differ between users,
  // and hooks mustn't be called a varying number of times.
  const labels = useLabels()
  return (
    <>
      <SheetHead title={useTexts(commonTexts).settings} />
      {settingPlaces(app).map(({ id, go }) => (
        <div key={id} className={id === 'bahar' ? styles.apart : undefined}>
          <SettingEntryRow id={id} icon={ICONS[id]} label={labels[id]} laal={id === 'bahar'} onPick={() => close(go)} />
        </div>
      ))}
    </>
  )
})

/**
 * Calls its hooks in the same order on each render and makes a label for each id, also for entries
 * that this user doesn't see.
 */
function useLabels(): Record<SettingId, string> {
  // configText is taken out of its object and called on its own, so it has to work without `this`.
  const { configText } = useApp().get(Bhasha)
  const common = useTexts(commonTexts)
  const setting = useTexts(settingTexts)
  return {
    profile: configText('settings.profile'),
    notifications: useTexts(notificationTexts).title,
    bhasha: common.language,
    team: common.team,
    bank: common.bankAccounts,
    godam: common.godownAndSuppliers,
    nakad: common.cash,
    tools: useTexts(toolTexts).moreTools,
    desktop: useTexts(linkTexts).title,
    log: configText('settings.log_bhejo'),
    bahar: setting.logOut,
  }
}
