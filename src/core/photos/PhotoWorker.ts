import { WorkerCalls } from '#platform/workers/WorkerCalls.ts'
import type { PhotoJobs } from './photoJobs.ts'

/**
 * Works on photos beside the page, which stays smooth meanwhile. One photo at a time: a decoded one takes fifty
 * megabytes. The worker loads with the first photo. What it can do lies in `photoJobs.ts`.
 */
export class PhotoWorker {
  private readonly worker = new WorkerCalls(
    () => new Worker(new URL('./photoThread.ts', import.meta.url), { type: 'module', name: 'photos' }),
  )
  private last: Promise<unknown> = Promise.resolve()

  /** Rejects when the job fails or the worker can't be had. */
  run<Name extends keyof PhotoJobs>(
    job: Name,
    ...values: Parameters<PhotoJobs[Name]>
  ): Promise<Awaited<ReturnType<PhotoJobs[Name]>>> {
    const turn = this.last.then(() => this.worker.send(job, values))
    this.last = turn.catch(() => {})
    return turn as ReturnType<typeof this.run<Name>>
  }
}
