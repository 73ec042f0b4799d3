/*
 * Gathers the screens of other features under the names that the settings use for them.
 * settingPlaces reads them from here and opens them, so another screen can be put behind an entry
 * without touching the list.
 */
import { deleteAccountScreen } from '#features/account/screens.ts'
import { bankScreen } from '#features/banks/screens.ts'
import { cashHandoverScreen } from '#features/cash/screens.ts'
import { linkDesktopScreen } from '#features/linked-desktops/screens.ts'
import { notificationSheet } from '#features/notifications/screens.ts'
import { godamScreen } from '#features/suppliers/screens.ts'
import { teamScreen } from '#features/team/screens.ts'
import type { Door } from '#kit/stack/Door.ts'

/**
 * settingPlaces opens such a door without handing it anything.
 */
type Place = Door<object, void>

/** The places of other work, from their `screens.ts`. An entry shows only when its screen is here. */
interface SettingSlots {
  readonly notificationSheet: Place
  readonly teamScreen: Place
  readonly bankScreen: Place
  /**
   * Optional: without it the godam entry has no place and is left out of the list.
   */
  readonly godamScreen?: Place
  readonly nakadSaunpScreen: Place
  readonly linkDesktopScreen: Place
  readonly deleteAccountScreen: Place
}

export const slots: SettingSlots = {
  notificationSheet,
  teamScreen,
  bankScreen,
  godamScreen,
  nakadSaunpScreen: cashHandoverScreen,
  linkDesktopScreen,
  deleteAccountScreen,
}
