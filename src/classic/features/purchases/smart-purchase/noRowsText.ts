/*
 * Turns the failure of a reading into one sentence for the user. The code picks the sentence, two
 * of them also take in the error text, and failureText has the last word on what is shown.
 */
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { MOST_BILL_PAGES } from '#data/stock/smart-purchase/ParchaFile.ts'
import type { NoRows } from '#data/stock/smart-purchase/SmartPurchaseService.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { smartPurchaseTexts } from './texts/index.ts'

/** Why the photos of a bill gave no rows. */
export function noRowsText(bhasha: Bhasha, failure: ApiResponse | undefined): string {
  const t = bhasha.of(smartPurchaseTexts)
  const { code, error = '' } = failure ?? {}
  const known: Partial<Record<string, string>> = {
    noImages: t.noImages,
    tooManyBills: t.tooManyBills(MOST_BILL_PAGES),
    tooManyPasses: t.tooManyPasses(MOST_BILL_PAGES),
    notRead: t.notRead,
    readingCanceled: t.readingCanceled,
    stillReading: t.stillReading,
    noResult: t.noResult(error),
    resultUnreadable: t.resultUnreadable(error),
  } satisfies Partial<Record<NoRows, string>>
  // No failure, no code and a code that isn't listed all fall back to notProcessed.
  return failureText(bhasha, failure, known[code ?? ''] ?? t.notProcessed)
}
