import type { Bhasha } from '#l10n/Bhasha.ts'
import { smartPurchaseTexts } from './texts/index.ts'

/** What the server's client reports, and the text that says it in the user's language. */
const PHASES = {
  'Preparing images…': 'purchase.preparing_images',
  'Compressing images...': 'purchase.compressing_images',
  'Uploading...': 'purchase.uploading_images',
  Queued: 'purchase.queued',
  'Queued — waiting for worker…': 'purchase.queued',
  'Reading bill via AWS Textract…': 'purchase.reading_bill',
  'AI is reading your invoice…': 'purchase.reading_bill',
  'Reading gate-pass via Claude…': 'purchase.reading_gp',
  'Matching brands to your catalog…': 'purchase.matching_products',
  'Complete!': 'purchase.complete',
  Done: 'purchase.complete',
} as const

/** What isn't known, such as the server's own words, is shown as it is. */
export function phaseText(bhasha: Bhasha, reported: string): string {
  const [, attempt] = /^Network hiccup — retrying \(attempt (\d+)\)/.exec(reported) ?? []
  if (attempt) return bhasha.of(smartPurchaseTexts).retrying(attempt)
  const key = Object.hasOwn(PHASES, reported) && PHASES[reported as keyof typeof PHASES]
  return key ? bhasha.configText(key) : reported
}
