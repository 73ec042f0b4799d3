/*
 * Joins two things: which entries a role gets, from settingsEntries, and what each of them does.
 * The result keeps the order of settingsEntries and holds functions, so nothing opens until one of
 * them is called.
 */
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { notificationSheet } from '#features/chat/notifications/screens.ts'
import { bankScreen } from '#features/money/banks/screens.ts'
import { cashHandoverScreen } from '#features/money/cash/screens.ts'
import { godamScreen } from '#features/money/suppliers/screens.ts'
import { linkDesktopScreen } from '#features/people/linked-desktops/screens.ts'
import { teamScreen } from '#features/people/team/screens.ts'
import { toolsScreen } from '#features/tools/screens.ts'
import type { Door } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { confirmSignOut } from './confirmSignOut.ts'
import { openProfileSheet } from './openProfileSheet.tsx'
import { type ChosenSetting, languageSheet } from './screens.ts'
import { sendLogs } from './sendLogs.ts'
import { type SettingId, settingsEntries } from './settingsEntries.ts'

/** Where this user's entries lead, in their order; what is switched off is left out. */
export function settingPlaces(app: App): { id: SettingId; go: ChosenSetting }[] {
  // Takes only doors that give no result, and wraps the opening in a function so that it waits for
  // the user's choice.
  const place = (door: Door<object, void>) => () => open(door)
  // Each id must be listed, even one that is switched off: `undefined` says so openly, where a
  // forgotten id would be a compile error.
  const places: Record<SettingId, ChosenSetting | undefined> = {
    profile: () => openProfileSheet(app),
    notifications: place(notificationSheet),
    bhasha: place(languageSheet),
    team: place(teamScreen),
    bank: place(bankScreen),
    godam: place(godamScreen),
    nakad: place(cashHandoverScreen),
    tools: place(toolsScreen),
    desktop: app.get(AppConfig).feature('device_link') ? place(linkDesktopScreen) : undefined,
    log: () => sendLogs(app),
    bahar: () => confirmSignOut(app),
  }
  // An empty array drops the entry: with `device_link` off, tools, desktop, log becomes tools,
  // log. Without a user the role is undefined, which still gives the entries that need no
  // permission.
  return settingsEntries(app.get(AuthProvider).user?.role).flatMap((id) => {
    const go = places[id]
    return go ? [{ id, go }] : []
  })
}
