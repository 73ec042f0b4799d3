import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All that can be set, and the ways to much else. An older page; only such pages lead to it. */
export const settingsScreen = defineScreen(() => import(`./SettingsScreen.tsx`))
