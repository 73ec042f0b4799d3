/*
 * Checks the queue of PdfPictures with a made-up PDF that notes each page it is asked to draw.
 */
import { expect, test } from 'vitest'
import type { OpenPdf } from '#platform/pdf/Pdf.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { PdfPictures } from './PdfPictures.ts'

test('only pages that are still looked at when their turn comes are drawn, and each once', async () => {
  const drawn: number[] = []
  const first = Promise.withResolvers<void>()
  const pdf: OpenPdf = {
    pageCount: 9,
    size: async () => ({ width: 595, height: 842 }),
    draw: async (page) => {
      drawn.push(page)
      if (page === 1) await first.promise
      return new Blob(['picture'])
    },
    close: async () => {},
  }
  const pictures = new PdfPictures(pdf, testPlatform().clock)
  const leave = [1, 2, 3].map((page) => pictures.want(page))
  const [one, two, three] = [1, 2, 3].map((page) => pictures.whole(page))
  // Page 2 is given up before its turn, so its promise fails and `draw` never sees it at that
  // point.
  leave[1]!()
  first.resolve()
  await expect(two).rejects.toThrow('gone')
  expect([await one, await pictures.whole(3)]).toEqual([await pictures.whole(1), await three])
  // The failed attempt wasn't kept, so page 2 can be asked for again and is drawn last: 1, 3, 2.
  pictures.want(2)
  await pictures.whole(2)
  expect(drawn).toEqual([1, 3, 2])
})
