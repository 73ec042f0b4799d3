const NAMES: Readonly<Record<string, string>> = {
  day_closed: 'dq.err.closed',
  open_queries: 'dq.err.open',
  override_reason_required: 'dq.err.reason',
  not_found: 'dq.err.gone',
  no_answer: 'dq.err.gone',
}

/** The name of the text that says why nothing was saved. */
export const refusalText = (code: string): string => NAMES[code] ?? 'dq.save_failed'
