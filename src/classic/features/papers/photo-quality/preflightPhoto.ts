import type { App } from '#core/App.ts'
import { AnalyticsService } from '#core/analytics/AnalyticsService.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { ImageQualityPreflight } from '#data/papers/photo-quality/ImageQualityPreflight.ts'
import { qualityIssuesFromCodes } from '#data/papers/photo-quality/QualityIssue.ts'
import { open } from '#kit/stack/open.tsx'
import { scanQualityFeedback } from './scanQualityFeedback.ts'

/** What becomes of a photo. `acceptOverride`: the user keeps it against advice. */
export type PreflightOutcome = 'accept' | 'acceptOverride' | 'retake' | 'drop'

/**
 * Asks whether a photo can be read, and the user what to do when it can't. `source` tells the makers where it came from;
 * `isWanted` whether anybody still waits.
 */
export async function preflightPhoto(
  app: App,
  photo: Blob,
  source: string,
  isWanted = () => true,
): Promise<PreflightOutcome> {
  try {
    const verdict = await app.get(ImageQualityPreflight).check(photo)
    if (!verdict.advisory || !verdict.isServiceAvailable) return 'accept'
    const { severe, quality: result } = verdict
    const tell = (what: string, fields: object) =>
      app
        .get(AnalyticsService)
        .trackEvent(`image_quality_${what}`, { source, score: Math.round(verdict.score), ...fields })
    const issues = verdict.issues.join(',')
    tell('warned', { severe, issues })
    if (!isWanted()) return 'drop'
    const answer = await open(scanQualityFeedback, {
      photo,
      result,
      severe,
      overrideScore: verdict.score,
      overrideIssues: qualityIssuesFromCodes(verdict.issues),
    })
    if (answer === 'retake') tell('retaken', { severe })
    if (answer === 'useAnyway') tell('overridden', { issues })
    return answer === 'useAnyway' ? 'acceptOverride' : (answer ?? 'drop')
  } catch (error) {
    AppLogger.error('Preflight error', error)
    return 'accept'
  }
}
