import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All that can be set, and the ways to much else. An older page; no button of the app leads to it. */
export const settingsScreen = defineScreen(() => import(`./SettingsScreen.tsx`))
