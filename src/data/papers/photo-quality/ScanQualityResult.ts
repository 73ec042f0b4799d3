export type BlurQualityTier = 'excellent' | 'good' | 'acceptable' | 'tooBlurry'
export type LightingQualityTier = 'good' | 'acceptable' | 'tooDark' | 'tooBright'

/** How well a page is seen, measured here or by the server. */
export interface ScanQualityResult {
  readonly blurScore: number
  readonly blurTier: BlurQualityTier
  readonly lightingScore: number
  readonly lightingTier: LightingQualityTier
  readonly hasEdges: boolean
  /** How many corners of the frame show something. */
  readonly edgeCorners: number
  readonly edgeConfidence: number
  /** Eight by eight mean brightnesses: tells one view from another. */
  readonly thumbnail: Uint8Array | undefined
}

export const blurTierOf = (score: number): BlurQualityTier =>
  score >= 60 ? 'excellent' : score >= 40 ? 'good' : score >= 20 ? 'acceptable' : 'tooBlurry'

export const clamp = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

/** From 0 to 100. */
export const overallScore = (result: ScanQualityResult): number =>
  clamp(
    0.4 * result.blurScore +
      0.3 * result.lightingScore +
      (result.hasEdges ? 20 : 0) +
      clamp(result.edgeConfidence * 100, 0, 10),
    0,
    100,
  )
