import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All that the server has announced to whoever is signed in. */
export const notificationsCenterScreen = defineScreen(() => import(`./NotificationsCenterScreen.tsx`))

/** What he wants to be told of, and how. */
export const notificationPreferencesScreen = defineScreen(
  () => import(`./preferences/NotificationPreferencesScreen.tsx`),
)
