/*
 * Runs pdfPageLinks over the bytes of a posted Blob and answers under the id it came with.
 */
import { pdfPageLinks } from './pdfPageLinks.ts'

self.onmessage = async ({ data: { id, values } }: MessageEvent<{ id: number; values: [Blob] }>) => {
  try {
    self.postMessage({ id, answer: pdfPageLinks(new Uint8Array(await values[0].arrayBuffer())) })
  } catch (error) {
    self.postMessage({ id, error: String(error) })
  }
}
