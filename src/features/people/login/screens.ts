/*
 * The import runs inside a function, so the screen's code isn't loaded together with this module.
 */
import { defineScreen } from '#kit/stack/defineScreen.ts'

export const loginScreen = defineScreen(() => import(`./V2LoginScreen.tsx`))
