/*
 * Turns the list of entries for the user's role into entries that can be tapped. The role decides
 * which ids come and in what order; the table of places decides which of them lead anywhere.
 */
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import type { Door } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { confirmSignOut } from './confirmSignOut.ts'
import { openProfileSheet } from './openProfileSheet.tsx'
import { type ChosenSetting, languageSheet } from './screens.ts'
import { sendLogs } from './sendLogs.ts'
import { type SettingId, settingsEntries } from './settingsEntries.ts'
import { slots } from './slots.ts'

/** Where this user's entries lead, in their order; what isn't there yet or is switched off is left out. */
export function settingPlaces(app: App): { id: SettingId; go: ChosenSetting }[] {
  // A missing door gives undefined rather than a function, and that is what drops its entry below.
  const place = (door: Door<object, void> | undefined) => door && (() => open(door))
  // The Record type demands a key for every SettingId, so a new id doesn't compile until it has a
  // line here, even if that is undefined.
  const places: Record<SettingId, ChosenSetting | undefined> = {
    profile: () => openProfileSheet(app),
    notifications: place(slots.notificationSheet),
    bhasha: place(languageSheet),
    team: place(slots.teamScreen),
    bank: place(slots.bankScreen),
    godam: place(slots.godamScreen),
    nakad: place(slots.nakadSaunpScreen),
    desktop: app.get(AppConfig).feature('device_link') ? place(slots.linkDesktopScreen) : undefined,
    log: () => sendLogs(app),
    bahar: () => confirmSignOut(app),
  }
  return settingsEntries(app.get(AuthProvider).user?.role).flatMap((id) => {
    const go = places[id]
    return go ? [{ id, go }] : []
  })
}
