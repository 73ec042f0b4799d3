import { defineScreen } from '#kit/stack/defineScreen.ts'

/** For whoever leaves: the end of his own account. */
export const deleteAccountScreen = defineScreen(() => import(`./DeleteAccountScreen.tsx`))
