import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Shows the app to somebody of the support, who writes and points where to tap. */
export const liveHelpScreen = defineScreen(() => import(`./LiveHelpScreen.tsx`))
