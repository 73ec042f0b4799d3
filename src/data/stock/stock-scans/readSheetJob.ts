/*
 * Turns the server's JSON for a finished scan job into the fields a sheet gains from it: its
 * session, one result for each page and the rows for the desk. The job's result is parsed first,
 * and page results and rows are both drawn from that one parsed value. Without it, or without a
 * session id, nothing is returned.
 */
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { deskRow } from '#data/stock/register/deskRow.ts'
import { readSmartStockResult, type SmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import type { PageResult, SizeSheet } from './scanRecords.ts'
import { sheetKind } from './sheetKinds.ts'

/** What a finished job says of a sheet's pages. undefined: nothing that could be sent to the desk. */
export function readSheetJob(
  { kind, pages }: SizeSheet,
  job: JsonObject,
  mostPages: number,
): Pick<SizeSheet, 'sessionId' | 'results' | 'items'> | undefined {
  const result = readResult(job)
  // An empty session id in the result also falls through to the job's own, which `??` would not
  // do.
  const sessionId = result?.sessionId || new JsonFields(job).anyText('session_id')
  if (!result || !sessionId) return undefined
  const { category } = sheetKind(kind)
  // Page numbers start at 1: index 0 asks for page 1. `mostPages` cuts only the results, not the
  // items.
  return {
    sessionId,
    results: pages.slice(0, mostPages).map((_, at) => pageResult(result, at + 1)),
    items: result.items.map((item) => ({ ...deskRow(item, category), submitted_by: 'app_scanner' })),
  }
}

function readResult({ result }: JsonObject): SmartStockResult | undefined {
  if (!isJsonObject(result)) return undefined
  try {
    return readSmartStockResult(new JsonFields(result))
  } catch (error) {
    AppLogger.error('The rows of a stock scan could not be read', error)
    return undefined
  }
}

function pageResult({ items, sizeMismatchSkippedPages }: SmartStockResult, page: number): PageResult {
  const rows = items.filter(({ pageNumber }) => pageNumber === page)
  const skipped = sizeMismatchSkippedPages.filter(({ pageNumber }) => pageNumber === page)
  // The first entry names the size, but `skipped` adds them all: counts 2 and 3 give 5.
  const [other] = skipped
  return {
    rows: rows.length,
    needsReview: rows.filter(({ needsReview }) => needsReview).length,
    warnings: [...new Set(rows.flatMap(({ warnings }) => warnings))],
    mismatchSize: other ? other.size || `${other.detectedSizeMl}ml` : '',
    skipped: skipped.reduce((sum, { skippedCount }) => sum + skippedCount, 0),
  }
}
