/*
 * Decodes and parses a document, then checks its contract, runtime and version before it is handed
 * on. The first check that fails decides the answer, and callers tell a fault from a document by
 * its being a string.
 */
import { isJsonObject, type JsonObject } from '../json/JsonFields.ts'

const NEWEST_RUNTIME = 1

/** The document in these bytes or this text, or the word for what is wrong with it. */
export function readEnvelope(body: Uint8Array | string): JsonObject | EnvelopeFault {
  let text: string
  let document: unknown
  try {
    // Without `fatal`, broken bytes would silently turn into replacement characters.
    text = typeof body === 'string' ? body : new TextDecoder('utf-8', { fatal: true }).decode(body)
  } catch {
    return 'utf8'
  }
  try {
    document = JSON.parse(text)
  } catch {
    return 'json'
  }
  if (!isJsonObject(document)) return 'not_object'
  if (document.contract !== 'app-config-v1') return 'contract'
  const { min_runtime: runtime } = document
  // With the limit at 1, a document that asks for 2 is refused.
  if (!Number.isInteger(runtime) || (runtime as number) > NEWEST_RUNTIME) return 'min_runtime'
  return Number.isInteger(document.config_version) ? document : 'config_version'
}

type EnvelopeFault = 'utf8' | 'json' | 'not_object' | 'contract' | 'min_runtime' | 'config_version'
