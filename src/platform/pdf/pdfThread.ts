import { GlobalWorkerOptions, getDocument, type PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs'
import dingbats from 'pdfjs-dist/standard_fonts/FoxitDingbats.pfb?url'
import symbols from 'pdfjs-dist/standard_fonts/FoxitSymbol.pfb?url'
import faxPictures from 'pdfjs-dist/wasm/jbig2.wasm?url'
import jpeg2000 from 'pdfjs-dist/wasm/openjpeg.wasm?url'
import readerUrl from './pdfReader.ts?worker&url'
import '../olderBrowser.ts'
import { answerCalls } from '../workers/answerCalls.ts'

/** Phones refuse larger canvases, or run out of memory. */
const MOST_PIXELS = 16_000_000

/** For pictures as scanners write them, and for signs that no phone has a typeface for. */
const PARTS: Readonly<Record<string, string>> = {
  'jbig2.wasm': faxPictures,
  'openjpeg.wasm': jpeg2000,
  'FoxitDingbats.pfb': dingbats,
  'FoxitSymbol.pfb': symbols,
}

class Parts {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const url = PARTS[filename]
    const answer = url ? await fetch(url) : undefined
    if (!answer?.ok) throw new Error(`${filename} can't be had`)
    return new Uint8Array(await answer.arrayBuffer())
  }
}

/** Real ones need a page around them. Without them the library reckons pixel by pixel. */
class NoFilters {
  addFilter = () => 'none'
  addAlphaFilter = () => 'none'
  addLuminosityFilter = () => 'none'
  addKnockoutFilter = () => 'none'
  destroy = () => {}
}

const thread = self as unknown as { fonts: FontFaceSet }
// The library looks for its surroundings there.
Object.assign(self, { window: self })
GlobalWorkerOptions.workerSrc = readerUrl

let pdf: PDFDocumentProxy

const calls = {
  open: async (file: Blob): Promise<number> => {
    const page = { fonts: thread.fonts, createElement: () => new OffscreenCanvas(1, 1) }
    pdf = await getDocument({
      data: await file.arrayBuffer(),
      ownerDocument: page as unknown as HTMLDocument,
      BinaryDataFactory: Parts,
      FilterFactory: NoFilters,
      useWorkerFetch: false,
    }).promise
    return pdf.numPages
  },
  size: async (number: number) => {
    const { width, height } = (await pdf.getPage(number)).getViewport({ scale: 1 })
    return { width, height }
  },
  draw: async (number: number, dotsPerInch: number): Promise<Blob> => {
    const page = await pdf.getPage(number)
    const wanted = page.getViewport({ scale: dotsPerInch / 72 })
    const excess = Math.max(1, Math.sqrt((wanted.width * wanted.height) / MOST_PIXELS))
    const viewport = page.getViewport({ scale: dotsPerInch / 72 / excess })
    const canvas = new OffscreenCanvas(Math.ceil(viewport.width), Math.ceil(viewport.height))
    await page.render({ canvas: canvas as unknown as HTMLCanvasElement, viewport }).promise
    page.cleanup()
    const picture = await canvas.convertToBlob({ type: 'image/png' })
    // A zoomed page takes sixty megabytes, which the browser otherwise frees when it likes.
    canvas.width = 0
    return picture
  },
}
export type PdfCalls = typeof calls

answerCalls(calls)
