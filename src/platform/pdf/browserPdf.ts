import { GlobalWorkerOptions, getDocument } from 'pdfjs-dist'
import workerUrl from 'pdfjs-dist/build/pdf.worker.min.mjs?url'
import type { OpenPdf, Pdf } from './Pdf.ts'

GlobalWorkerOptions.workerSrc = workerUrl

/** Phones refuse larger canvases, or run out of memory. */
const MOST_PIXELS = 16_000_000

export const browserPdf = (): Pdf => ({
  open: async (file) => {
    const loading = getDocument({ data: await file.arrayBuffer() })
    const pdf = await loading.promise
    const opened: OpenPdf = {
      pageCount: pdf.numPages,
      size: async (number) => {
        const { width, height } = (await pdf.getPage(number)).getViewport({ scale: 1 })
        return { width, height }
      },
      draw: async (number, dotsPerInch) => {
        const page = await pdf.getPage(number)
        const wanted = page.getViewport({ scale: dotsPerInch / 72 })
        const excess = Math.max(1, Math.sqrt((wanted.width * wanted.height) / MOST_PIXELS))
        const viewport = page.getViewport({ scale: dotsPerInch / 72 / excess })
        const canvas = document.createElement('canvas')
        canvas.width = Math.ceil(viewport.width)
        canvas.height = Math.ceil(viewport.height)
        await page.render({ canvas, viewport }).promise
        const picture = await new Promise<Blob | null>((drawn) => canvas.toBlob(drawn, 'image/png'))
        page.cleanup()
        if (!picture) throw new Error('The page could not be drawn')
        return picture
      },
      close: () => loading.destroy(),
    }
    return opened
  },
})
