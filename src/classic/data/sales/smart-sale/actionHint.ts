const PICK = 'Tap to pick brand'
const VERIFY = 'Verify sale qty'
const DIFFERS = 'Sale qty differs from open−close'

const BY_SOURCE: Readonly<Record<string, string>> = {
  'addon-unresolved': PICK,
  triple_disagreement: VERIFY,
  'opus-retry-trusted': VERIFY,
  'ai-sale-math-disagree': DIFFERS,
  'ai-sale-total-disagree': DIFFERS,
}

const BY_WARNING: readonly (readonly [start: string, hint: string])[] = [
  ['brand_unresolved:', PICK],
  ['triple_disagreement:', VERIFY],
  ['math_disagree:', DIFFERS],
  ['opus_overrode_sonnet:', VERIFY],
]

interface ReadRow {
  /** How the server has read the row. */
  readonly source?: string | undefined
  readonly warnings: readonly string[]
}

/** What to do about a row that the reading has left in doubt; empty when nothing. */
export function actionHint({ source = '', warnings }: ReadRow): string {
  if (Object.hasOwn(BY_SOURCE, source)) return BY_SOURCE[source]!
  for (const warning of warnings) {
    const found = BY_WARNING.find(([start]) => warning.startsWith(start))
    if (found) return found[1]
  }
  return ''
}
