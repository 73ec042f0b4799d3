import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Shows the app to somebody of the support, who writes and points where to tap. */
export const liveHelpScreen = defineScreen(() => import(`./LiveHelpScreen.tsx`))

/** All ways to help. An older page; only such pages lead to it. */
export const helpSupportScreen = defineScreen(() => import(`./help/HelpSupportScreen.tsx`))

/** What the user has written to the support, and its answers. */
export const supportTicketsScreen = defineScreen(() => import(`./tickets/SupportTicketsScreen.tsx`))

/** Asks the support to ring. */
export const requestCallbackScreen = defineScreen(() => import(`./callbacks/RequestCallbackScreen.tsx`))
