import { WorkerCalls } from '#platform/workers/WorkerCalls.ts'
import type { PaintJobs } from './paintThread.ts'

/**
 * Paints a photo and what is drawn on it beside the page: on a cheap phone a canvas as large as the screen would hold up
 * the finger that draws. The worker starts with the first call, and ends with `end`.
 */
export class PhotoPainter {
  private readonly worker = new WorkerCalls(
    () => new Worker(new URL('./paintThread.ts', import.meta.url), { type: 'module', name: 'painting' }),
  )

  /** Rejects when the worker can't be had. What can be handed over is gone here afterwards. */
  async run<Name extends keyof PaintJobs>(job: Name, ...values: Parameters<PaintJobs[Name]>): Promise<void> {
    const handedOver = values.flat().filter((value) => value instanceof ImageBitmap || value instanceof OffscreenCanvas)
    await this.worker.send(job, values, handedOver)
  }

  /** For all but the photo itself: whoever shows that hears when the worker can't be had. */
  tell<Name extends keyof PaintJobs>(job: Name, ...values: Parameters<PaintJobs[Name]>): void {
    this.run(job, ...values).catch(() => {})
  }

  end(): void {
    this.worker.end()
  }
}
