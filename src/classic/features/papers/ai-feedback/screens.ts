import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import type { AIFlowType } from './AIFeedbackEntries.ts'

/** Opened when a smart flow has finished. Only its own buttons close it. */
export const aiFeedbackSheet = defineSheet<{ flowType: AIFlowType; subtitle: string }>(
  () => import('./AIFeedbackBottomSheet.tsx'),
  { dismissable: false },
)
