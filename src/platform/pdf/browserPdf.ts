/*
 * Gives each opened PDF a worker of its own and sends it the calls by name. The page count is
 * fetched while opening, so a file that can't be read rejects there.
 */
import { WorkerCalls } from '../workers/WorkerCalls.ts'
import type { Pdf } from './Pdf.ts'
import type { PdfCalls } from './pdfThread.ts'

/** Each file is read and drawn beside the page, which scrolls on meanwhile. */
export const browserPdf = (): Pdf => ({
  open: async (file) => {
    const thread = new WorkerCalls(
      () => new Worker(new URL('./pdfThread.ts', import.meta.url), { type: 'module', name: 'pdf' }),
    )
    let isOpen = true
    const call = async <T>(name: keyof PdfCalls, ...values: readonly unknown[]): Promise<T> => {
      // Refuses calls after closing, when the worker has been ended.
      if (!isOpen) throw new Error('The PDF is closed')
      return thread.send(name, values) as Promise<T>
    }
    const close = async () => {
      isOpen = false
      thread.end()
    }
    try {
      return {
        pageCount: await call('open', file),
        size: (page) => call('size', page),
        draw: (page, dotsPerInch) => call('draw', page, dotsPerInch),
        close,
      }
    } catch (error) {
      // The caller gets nothing to close when opening fails, so the worker is ended here.
      await close()
      throw error
    }
  },
})
