/**
 * English wordings for Day Summaries that are read but not yet checked, and the model whose type
 * the other languages must satisfy.
 */
export default {
  'dq.review.row': 'Day Summary read {amt}',
  'dq.review.row.no_amount': 'Day Summary came, amount not read',
  'dq.review.sub': 'Not checked yet · {d} days',
  'dq.review.sub.open': 'Not checked yet · {d} days · {n} queries open',
  'dq.review.sub.day': 'Not checked yet · 1 day',
  'dq.review.sub.day_open': 'Not checked yet · 1 day · open queries: {n}',
  'dq.review.kul': 'Read from Day Summary (not checked, not entered sale)',
}
