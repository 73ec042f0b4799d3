import type { JsonObject } from '../json/JsonFields.ts'
import type { LanguageMap } from './languages.ts'

/** Data only: the screen that uses a rule reads it and decides. */
export interface AppRule {
  readonly key: string
  readonly show: boolean
  /** The conditions, by name. */
  readonly when: JsonObject
  /** A text's key, or the text itself. */
  readonly label?: string | LanguageMap
  readonly carry: JsonObject
}

const rule = (key: string, show: boolean, when: JsonObject, label?: string, carry: JsonObject = {}): AppRule => ({
  key,
  show,
  when,
  ...(label && { label }),
  carry,
})

/** A document may set these anew, with the names that stand here and no others. */
const builtInRules = [
  rule('review.submit_anyway', true, { reds_in_a_row_gte: 3 }, 'review.btn.submit_anyway', { precheck_override: true }),
  rule(
    'review.send_to_desk_anyway',
    true,
    { http_status: 422, code_in: ['unverified_rows', 'submit_refused'] },
    'review.btn.send_anyway',
    { precheck_override: true },
  ),
  rule('review.page_zero_rows_red', true, { rows_eq: 0 }),
  rule('precheck.junk_silent', false, { verdict: 'junk' }),
  rule('update.soft_banner', true, { recommended_gt_installed: true }, undefined, { snooze_hours: 24 }),
]

export const builtInRule = (key: string): AppRule | undefined => builtInRules.find((one) => one.key === key)
