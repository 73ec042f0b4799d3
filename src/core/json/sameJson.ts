import { isJsonObject } from './JsonFields.ts'

/** Whether both would be the same once sent: the order of keys doesn't count, nor does a key that holds `undefined`. */
export function sameJson(a: unknown, b: unknown): boolean {
  if (a === b) return true
  if (Array.isArray(a) && Array.isArray(b))
    return a.length === b.length && a.every((member, index) => sameJson(member, b[index]))
  if (!isJsonObject(a) || !isJsonObject(b)) return false
  for (const key in a) if (!sameJson(a[key], b[key])) return false
  for (const key in b) if (b[key] !== undefined && a[key] === undefined) return false
  return true
}
