import { profileScreen } from '#features/account/older/screens.ts'
import { settingsScreen } from '#features/settings/older/screens.ts'
import { shopsScreen } from '#features/shops/older/screens.ts'
import { userManagementScreen } from '#features/team/older/screens.ts'
import type { Door } from '#kit/stack/Door.ts'

type Place = Door<object, void>

interface RoleHomeSlots {
  usersScreen: Place | undefined
  shopsScreen: Place | undefined
  /** Also the tab "Notifications". */
  settingsScreen: Place | undefined
  /** Its `close` leads to the first tab. */
  profileScreen: Place | undefined
}

/** What other work puts into the role homes. What is missing has no tile, tab or button there. */
export const roleHomeSlots: RoleHomeSlots = {
  usersScreen: userManagementScreen,
  shopsScreen,
  settingsScreen,
  profileScreen,
}
