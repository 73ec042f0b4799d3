/*
 * Reads QR codes from a live video, with the browser's own detector where that knows them, else
 * with jsQR on a still of at most 800 pixels a side. The choice is made once, when the scanner is
 * made, and jsQR is loaded only if it is needed. The detector can give several texts at once, jsQR
 * one at most.
 */
import type { QrScanner } from './QrScanner.ts'

/** Phones with Android have it; TypeScript doesn't know it yet. */
declare const BarcodeDetector:
  | {
      new (wish: { formats: string[] }): { detect(picture: HTMLVideoElement): Promise<{ rawValue: string }[]> }
      getSupportedFormats(): Promise<string[]>
    }
  | undefined

/** Enough for a code that fills a third of the picture; more would only be slower. */
const LONGEST_SIDE = 800

export async function browserQrScanner(): Promise<QrScanner> {
  if (typeof BarcodeDetector !== 'undefined') {
    // A question that fails counts as no formats, and so leads to jsQR.
    const formats = await BarcodeDetector.getSupportedFormats().catch((): string[] => [])
    if (formats.includes('qr_code')) {
      const detector = new BarcodeDetector({ formats: ['qr_code'] })
      return { read: async (picture) => (await detector.detect(picture)).map(({ rawValue }) => rawValue) }
    }
  }
  const { default: jsQR } = await import('jsqr')
  return {
    read: async (picture) => {
      const frame = frameOf(picture)
      const found = frame && jsQR(frame.data, frame.width, frame.height, { inversionAttempts: 'dontInvert' })
      return found ? [found.data] : []
    },
  }
}

function frameOf(picture: HTMLVideoElement): ImageData | undefined {
  const { videoWidth, videoHeight } = picture
  // Both are 0 until the video knows its size, and getImageData throws for an area without one.
  if (!videoWidth || !videoHeight) return undefined
  // 1920 × 1080 is scaled by 800 / 1920 to 800 × 450; 640 × 480 stays as it is, since 1 is the
  // limit.
  const scale = Math.min(1, LONGEST_SIDE / Math.max(videoWidth, videoHeight))
  const [width, height] = [Math.round(videoWidth * scale), Math.round(videoHeight * scale)]
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  context.drawImage(picture, 0, 0, width, height)
  return context.getImageData(0, 0, width, height)
}
