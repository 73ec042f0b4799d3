import type { ParchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import type { PurchaseEntryState } from './PurchaseEntryState.ts'

export interface SlipViewerInput {
  /** First the bill, then the gate pass. */
  readonly pages: readonly ParchaFile[]
  /** How many of them are the bill's. */
  readonly bills: number
  readonly at: number
  /** In place of that page's own name. */
  readonly title?: string | undefined
}

const slipViewer = defineScreen<SlipViewerInput>(() => import(`./SlipViewer.tsx`))

/** Shows the papers on the whole screen. `at` counts the bill's pages first, then those of the gate pass. */
export async function openSourceViewer(
  { bills, gatePasses }: Pick<PurchaseEntryState, 'bills' | 'gatePasses'>,
  at: number,
  title?: string,
): Promise<void> {
  const pages = [...bills, ...gatePasses]
  if (pages.length === 0) return
  await open(slipViewer, { pages, bills: bills.length, at: Math.min(Math.max(at, 0), pages.length - 1), title })
}
