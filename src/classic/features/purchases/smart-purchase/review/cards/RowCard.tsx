/*
 * Picks the card for a row; not-found is tested first, so `isUncertain` only has to part the
 * remaining rows into review and matched.
 */
import { isNotFound } from '#data/stock/smart-purchase/rowValues.ts'
import { isUncertain } from '../rowChecks.ts'
import { MatchedRow } from './MatchedRow.tsx'
import { NotFoundRow } from './NotFoundRow.tsx'
import { ReviewRow } from './ReviewRow.tsx'
import type { RowProps } from './RowFrame.tsx'

export function RowCard(props: RowProps) {
  if (isNotFound(props.row)) return <NotFoundRow {...props} />
  return isUncertain(props.row) ? <ReviewRow {...props} /> : <MatchedRow {...props} />
}
