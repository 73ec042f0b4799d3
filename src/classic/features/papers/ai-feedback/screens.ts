import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { AIFlowType } from './AIFeedbackEntries.ts'

/** Opened when a smart flow has finished. Only its own buttons close it. */
export const aiFeedbackSheet = defineScreen<{ flowType: AIFlowType; subtitle: string }>(
  () => import('./AIFeedbackBottomSheet.tsx'),
  { as: 'sheet', look: 'older', dismissable: false },
)
