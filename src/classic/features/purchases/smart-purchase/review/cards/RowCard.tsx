import { isUncertain } from '../rowChecks.ts'
import { MatchedRow } from './MatchedRow.tsx'
import { NotFoundRow } from './NotFoundRow.tsx'
import { ReviewRow } from './ReviewRow.tsx'
import type { RowProps } from './RowFrame.tsx'

export function RowCard(props: RowProps) {
  if (props.row.status === 'not_found') return <NotFoundRow {...props} />
  return isUncertain(props.row) ? <ReviewRow {...props} /> : <MatchedRow {...props} />
}
