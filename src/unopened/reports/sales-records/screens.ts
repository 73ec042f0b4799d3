import { definePiece } from '#kit/stack/definePiece.tsx'
import type { SalesRecordListProps } from './SalesRecordList.tsx'

/** A list of sales whose settings and loader come from outside. */
export const SalesRecordList = definePiece<SalesRecordListProps>(() => import(`./SalesRecordList.tsx`))
