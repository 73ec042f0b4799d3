import type { App } from '#core/App.ts'

const MOST_PAGES = 10
/** Small print of a bill is read at the largest zoom. */
const DOTS_PER_INCH = 144

export async function pdfFirstPage({ platform }: App, file: Blob): Promise<Blob> {
  const pdf = await platform.pdf.open(file)
  try {
    return await pdf.draw(1, 72 * Math.min(2, devicePixelRatio))
  } finally {
    void pdf.close()
  }
}

/** Its pages, ten at most, one below the other, where a paper is shown as one picture. */
export async function pdfPicture({ platform }: App, file: Blob): Promise<Blob> {
  const pdf = await platform.pdf.open(file)
  try {
    if (pdf.pageCount === 1) return await pdf.draw(1, DOTS_PER_INCH)
    const pages: ImageBitmap[] = []
    for (let page = 1; page <= Math.min(pdf.pageCount, MOST_PAGES); page++) {
      pages.push(await createImageBitmap(await pdf.draw(page, DOTS_PER_INCH / 2)))
    }
    const height = pages.reduce((sum, page) => sum + page.height, 0)
    const canvas = new OffscreenCanvas(Math.max(...pages.map(({ width }) => width)), height)
    const context = canvas.getContext('2d')!
    let top = 0
    for (const page of pages) {
      context.drawImage(page, 0, top)
      top += page.height
      page.close()
    }
    return await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  } finally {
    void pdf.close()
  }
}
