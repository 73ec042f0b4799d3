import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'

const has = (value: unknown, key: string): value is JsonObject => isJsonObject(value) && Object.hasOwn(value, key)

/** What stands at "summary.total". What lies in an object's "data" counts as its own. */
export function valueAt(json: unknown, path: string): unknown {
  let value = json
  for (const key of path.split('.')) {
    const inner = has(value, 'data') ? value.data : undefined
    if (has(value, key)) value = value[key]
    else if (has(inner, key)) value = inner[key]
    // The answer's own "data" is taken off before.
    else if (key !== 'data') return undefined
  }
  return value
}

/** The records of an answer: its own list, or the one under the name that the node gives. */
export function recordsIn(data: JsonObject | undefined, field?: string): readonly JsonObject[] {
  const found = data?.data ?? data?.items ?? data?.records ?? data
  const named = field && data ? valueAt(data, field) : undefined
  const list = Array.isArray(found) ? found : Array.isArray(named) ? named : []
  return list.filter(isJsonObject)
}

/** The same where the node's own name comes first: beside that list may lie another one under a usual name. */
export function recordsUnder(data: JsonObject | undefined, field: string | undefined): readonly JsonObject[] {
  const named = field && data ? valueAt(data, field) : undefined
  return Array.isArray(named) ? named.filter(isJsonObject) : recordsIn(data)
}
