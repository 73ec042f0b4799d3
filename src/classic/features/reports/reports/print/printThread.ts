/*
 * Answers print calls in a worker: purchaPages lays the report out, drawPurcha draws it, and the
 * resulting Blob is the answer. The typefaces are imported as addresses only, and fetched when
 * drawPurcha asks for a script.
 */
import devanagari from '@fontsource/noto-sans-devanagari/files/noto-sans-devanagari-devanagari-400-normal.woff?url'
import kannada from '@fontsource/noto-sans-kannada/files/noto-sans-kannada-kannada-400-normal.woff?url'
import telugu from '@fontsource/noto-sans-telugu/files/noto-sans-telugu-telugu-400-normal.woff?url'
import type { PurchaReport } from '#data/stock/printed-registers/PurchaReport.ts'
import '#platform/olderBrowser.ts'
import { answerCalls } from '#platform/workers/answerCalls.ts'
import { drawPurcha, type PurchaPrint } from './drawPurcha.ts'
import { purchaPages } from './purchaPages.ts'

/**
 * The keys must be the names of the scripts, as they are looked up by them.
 */
const files = { devanagari, kannada, telugu }

const calls = {
  print: (report: PurchaReport, stockManage: boolean, head: Omit<PurchaPrint, 'pages'>) =>
    drawPurcha({ ...head, pages: purchaPages(report, stockManage) }, async (script) => {
      const answer = await fetch(files[script])
      // fetch doesn't reject on a 404, whose body would otherwise be taken for a typeface.
      if (!answer.ok) throw new Error(`${answer.status} ${answer.url}`)
      return new Uint8Array(await answer.arrayBuffer())
    }),
}

/** Draws a PDF beside the page, which goes on meanwhile. */
answerCalls(calls)
