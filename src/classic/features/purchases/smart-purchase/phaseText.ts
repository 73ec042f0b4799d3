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

/** What isn't known, such as a further try, is shown as it is. */
export function phaseText(reported: string, configText: (key: string) => string): string {
  const key = Object.hasOwn(PHASES, reported) && PHASES[reported as keyof typeof PHASES]
  return key ? configText(key) : reported
}
