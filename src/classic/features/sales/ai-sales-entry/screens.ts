import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { AiEntryInput } from './AiEntryState.ts'

/** The older sales entry with photos in place of typing. "switch_manual": he would rather type. */
export const aiSalesEntryScreen = defineScreen<AiEntryInput, 'submitted' | 'switch_manual'>(
  () => import(`./AISalesEntryScreen.tsx`),
)
