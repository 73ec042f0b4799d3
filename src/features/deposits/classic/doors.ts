import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older page of a shop's bank deposits: one's own, and those that wait for an approval. */
export const unifiedBankSubmissionsScreen = defineScreen<{ shopId: string }>(
  () => import(`./UnifiedBankSubmissionsScreen.tsx`),
)
