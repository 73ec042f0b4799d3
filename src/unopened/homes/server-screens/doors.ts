import { defineScreen } from '#kit/stack/defineScreen.ts'

/** One page of those that the server describes. */
export const serverScreen = defineScreen<{ readonly screenId: string }>(() => import(`./SDUIScreen.tsx`))

/** The tabs that the server describes, around the chats. */
export const serverNavigation = defineScreen(() => import(`./shell/SDUINavigation.tsx`))
