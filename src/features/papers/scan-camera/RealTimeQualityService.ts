/*
 * Follows a playing video frame by frame, rates one of them now and then, and gives each result to
 * the callback. `start` begins a chain in which every frame callback asks for the next; `stop`
 * breaks it by cancelling the request and forgetting the video. `snapshot` uses the same video, so
 * it has something to give only between the two.
 */
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { ScanQualityResult } from '#data/papers/photo-quality/ScanQualityResult.ts'
import { type Frame, rateFrame } from './frameQuality.ts'

/**
 * The least time between two ratings. At 30 frames a second the fifth frame, after about 167 ms,
 * is the first one late enough, which makes six ratings a second.
 */
const PAUSE_MS = 150
const RATED_SIDE = 640
const READ_SIDE = 1280

/** Rates what the camera sees, a few times in a second. */
export class RealTimeQualityService {
  private readonly onQuality: (result: ScanQualityResult) => void
  private video: HTMLVideoElement | undefined
  private request = 0
  /**
   * Makes the very first frame late enough to be rated.
   */
  private ratedAt = Number.NEGATIVE_INFINITY
  private canvas: OffscreenCanvas | undefined

  constructor(onQuality: (result: ScanQualityResult) => void) {
    this.onQuality = onQuality
  }

  start(video: HTMLVideoElement): void {
    // Ends an earlier chain first, or two of them would run side by side.
    this.stop()
    this.video = video
    this.next()
  }

  stop(): void {
    this.video?.cancelVideoFrameCallback(this.request)
    this.video = undefined
  }

  /** What the camera sees now, large enough to read a page's print. */
  async snapshot(): Promise<Blob | undefined> {
    const { video } = this
    // The width is 0 until the video knows its size.
    if (!video?.videoWidth) return undefined
    const canvas = new OffscreenCanvas(...sizeWithin(video, READ_SIDE))
    canvas.getContext('2d')!.drawImage(video, 0, 0, canvas.width, canvas.height)
    return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.85 })
  }

  private next() {
    const { video } = this
    if (!video) return
    this.request = video.requestVideoFrameCallback((now) => {
      if (now - this.ratedAt >= PAUSE_MS) {
        this.ratedAt = now
        // An error in the rating or in the callback must not get past here, or `next` would not be
        // reached and the ratings would end.
        try {
          this.onQuality(rateFrame(this.frameOf(video)))
        } catch (error) {
          AppLogger.error('❌ [QualityService] Error', error)
        }
      }
      this.next()
    })
  }

  private frameOf(video: HTMLVideoElement): Frame {
    const [width, height] = sizeWithin(video, RATED_SIDE)
    // The phone may have been turned.
    if (this.canvas?.width !== width || this.canvas.height !== height) this.canvas = new OffscreenCanvas(width, height)
    const context = this.canvas.getContext('2d', { willReadFrequently: true })!
    context.drawImage(video, 0, 0, width, height)
    const { data } = context.getImageData(0, 0, width, height)
    const light = new Uint8Array(width * height)
    for (let i = 0, at = 0; i < light.length; i++, at += 4) {
      // Pixels come as four bytes, and the fourth, alpha, is left out. The weights add up to 1, so
      // the result fits a byte; the fraction is cut off, and pure red, 76.245, becomes 76.
      light[i] = 0.299 * data[at]! + 0.587 * data[at + 1]! + 0.114 * data[at + 2]!
    }
    return { width, height, light }
  }
}

function sizeWithin({ videoWidth, videoHeight }: HTMLVideoElement, side: number): [width: number, height: number] {
  // Only ever makes smaller: for a side of 640, 1920 × 1080 becomes 640 × 360, while 320 × 240
  // stays as it is.
  const scale = Math.min(1, side / Math.max(videoWidth, videoHeight))
  // At least 1 each way, since pixels can't be read from an area without width or height.
  return [Math.max(1, Math.round(videoWidth * scale)), Math.max(1, Math.round(videoHeight * scale))]
}
