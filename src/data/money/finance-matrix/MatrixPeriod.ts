/** The server alone turns the word into days. */
export const MATRIX_PERIODS = ['today', 'yesterday', 'this_week', 'last_week', 'this_month', 'last_month'] as const

export type MatrixPeriod = (typeof MATRIX_PERIODS)[number]
