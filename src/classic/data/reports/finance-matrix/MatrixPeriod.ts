/** The server alone turns the word into days. */
export const MATRIX_PERIODS = [
  { value: 'today', label: 'Today' },
  { value: 'yesterday', label: 'Yesterday' },
  { value: 'this_week', label: 'This Week' },
  { value: 'last_week', label: 'Last Week' },
  { value: 'this_month', label: 'This Month' },
  { value: 'last_month', label: 'Last Month' },
] as const

export type MatrixPeriod = (typeof MATRIX_PERIODS)[number]['value']
