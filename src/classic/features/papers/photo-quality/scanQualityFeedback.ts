import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import type { QualityIssue } from '#data/papers/photo-quality/QualityIssue.ts'
import type { ScanQualityResult } from '#data/papers/photo-quality/ScanQualityResult.ts'

export interface ScanQualityFeedback {
  readonly photo: Blob
  readonly result: ScanQualityResult
  /** Nothing can be read from it: it can't be kept. */
  readonly severe?: boolean
  /** What somebody else has found, in place of what `result` says. */
  readonly overrideIssues?: readonly QualityIssue[]
  readonly overrideScore?: number
}

export type FeedbackAnswer = 'retake' | 'useAnyway'

/** Shows what is wrong with a photo. Closed without an answer: the user wants neither this photo nor another one. */
export const scanQualityFeedback = defineSheet<ScanQualityFeedback, FeedbackAnswer>(
  () => import(`./ScanQualityFeedbackModal.tsx`),
  { dismissable: false, maxHeight: 0.95, testId: 'photo-quality' },
)
