/*
 * Puts a name to what is wrong with a photographed page, in one vocabulary for two sources: the
 * tiers and edge figures of a quality result, and the code strings of a server's answer. A plain
 * score can be sorted into a tier as well.
 */
import type { ScanQualityResult } from '#data/papers/photo-quality/ScanQualityResult.ts'

export type QualityIssue =
  'blurry' | 'tooDark' | 'tooBright' | 'noEdges' | 'tooSmall' | 'tilted' | 'lowContrast' | 'likelyScreenshot'

/** What was measured here. */
export function issuesOf(result: ScanQualityResult): readonly QualityIssue[] {
  const issues: QualityIssue[] = []
  if (result.blurTier === 'tooBlurry') issues.push('blurry')
  if (result.lightingTier === 'tooDark' || result.lightingTier === 'tooBright') issues.push(result.lightingTier)
  // A page with `hasEdges` true but only 2 corners still counts as one without edges.
  if (!result.hasEdges || result.edgeCorners < 3) issues.push('noEdges')
  if (result.edgeConfidence < 0.1) issues.push('tooSmall')
  return issues
}

/**
 * Several codes share one issue, and repeats stay: "washed_out" with "low_resolution" gives
 * `likelyScreenshot` twice.
 */
const CODES = new Map<string, QualityIssue>([
  ['blur', 'blurry'],
  ['low_contrast', 'lowContrast'],
  ['too_dark', 'tooDark'],
  ['over_exposed', 'tooBright'],
  ['tilted', 'tilted'],
  ['washed_out', 'likelyScreenshot'],
  ['likely_screenshot', 'likelyScreenshot'],
  ['low_resolution', 'likelyScreenshot'],
])

/** What the server has found. Codes that we don't know are left out. */
export const qualityIssuesFromCodes = (codes: readonly string[]): readonly QualityIssue[] =>
  codes.flatMap((code) => CODES.get(code) ?? [])

export type QualityTier = 'excellent' | 'good' | 'acceptable' | 'poor'

export const qualityTierOf = (score: number): QualityTier =>
  score >= 60 ? 'excellent' : score >= 40 ? 'good' : score >= 20 ? 'acceptable' : 'poor'
