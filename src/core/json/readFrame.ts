import { isJsonObject, type JsonObject } from './JsonFields.ts'
import { parseJson } from './parseJson.ts'

/** What came over a live line; undefined when it is no JSON object. */
export function readFrame(text: string): JsonObject | undefined {
  const frame = parseJson(text)
  return isJsonObject(frame) ? frame : undefined
}
