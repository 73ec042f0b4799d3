/*
 * Hands the records of a node's answer to the sales-records list of the reports, in the Loading
 * shape that the list takes.
 */
import { useMemo } from 'react'
import type { JsonObject } from '#core/json/JsonFields.ts'
import type { Loading } from '#kit/layout/LoadView.tsx'
import type { NodeData } from '#unopened/homes/server-screens/NodeData.ts'
import { recordsUnder } from '#unopened/homes/server-screens/valueAt.ts'
import { SalesRecordList } from '#unopened/reports/sales-records/screens.ts'
import { Fetched } from '../SDUIManaPatti.tsx'
import type { NodeProps } from '../SDUIRenderer.tsx'
import { useNodeData } from '../useNodeData.ts'
import { textIn } from './propsOf.ts'

/** Sales as cards, in which they are also decided. */
export function SDUISalesRecordList({ node }: NodeProps) {
  const data = useNodeData(node.api)
  const field = textIn(node, 'field')
  // Kept between renders, so the list gets the same object until the data or the field changes.
  const records = useMemo(() => recordsOf(data, field), [data, field])
  return <Fetched of={data}>{() => <SalesRecordList settings={node.props} of={records} />}</Fetched>
}

/** What has failed is told around the list. */
const recordsOf = (data: NodeData, field: string | undefined): Loading<readonly JsonObject[]> => ({
  // Getters, not copies: the object is made once, and a plain value would stay as it was at that
  // moment, before the records had come.
  get value() {
    return recordsUnder(data.value, field)
  },
  get isLoading() {
    return data.isLoading
  },
  hasFailed: false,
  load: data.load,
})
