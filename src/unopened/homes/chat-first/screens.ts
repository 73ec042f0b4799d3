import { defineScreen } from '#kit/stack/defineScreen.ts'

export { accountSheet } from './accountDoor.ts'
export { openRoute, placeAt, routeDoors } from './routeDoors.ts'
export { setupReads } from './setupReads.ts'

/** The selected shop's day: sold, spent, collected, and its closing. An older page; only such pages lead to it. */
export const chatFirstHomeScreen = defineScreen(() => import(`./HomeScreen.tsx`))

export interface InboxInput {
  /** Opened once it is there. */
  readonly openGroupId?: string
}

/** The older list of chats. */
export const chatInboxScreen = defineScreen<InboxInput>(() => import(`./ChatInboxScreen.tsx`))
