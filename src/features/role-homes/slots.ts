import type { FunctionComponent } from 'react'
import type { Door } from '#kit/stack/Door.ts'

type Place = Door<object, void>

interface RoleHomeSlots {
  usersScreen: Place | undefined
  shopsScreen: Place | undefined
  /** Also the tab "Notifications". */
  settingsScreen: Place | undefined
  /** Its `close` leads to the first tab. */
  profileScreen: Place | undefined
  /** Above the pages: what still waits to be sent. */
  OfflineQueueIndicator: FunctionComponent | undefined
}

/** What other work puts into the role homes. What is missing has no tile, tab or button there. */
export const roleHomeSlots: RoleHomeSlots = {
  usersScreen: undefined,
  shopsScreen: undefined,
  settingsScreen: undefined,
  profileScreen: undefined,
  OfflineQueueIndicator: undefined,
}
