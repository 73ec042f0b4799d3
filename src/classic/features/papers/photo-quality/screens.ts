export { type PreflightOutcome, preflightPhoto } from './preflightPhoto.ts'
export { scanQualityFeedback } from './scanQualityFeedback.ts'
