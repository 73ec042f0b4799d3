import type { PhotoJobs } from './photoJobs.ts'

type Answer = { id: number; answer?: unknown; error?: string }

/**
 * Works on photos beside the page, which stays smooth meanwhile. One photo at a time: a decoded one takes fifty
 * megabytes. The worker loads with the first photo. What it can do lies in `photoJobs.ts`.
 */
export class PhotoWorker {
  private worker: Worker | undefined
  private last: Promise<unknown> = Promise.resolve()
  private readonly waiting = new Map<number, PromiseWithResolvers<unknown>>()
  private lastId = 0

  /** Rejects when the job fails or the worker can't be had. */
  run<Name extends keyof PhotoJobs>(
    job: Name,
    ...values: Parameters<PhotoJobs[Name]>
  ): Promise<Awaited<ReturnType<PhotoJobs[Name]>>> {
    const turn = this.last.then(() => this.send(job, values))
    this.last = turn.catch(() => {})
    return turn as ReturnType<typeof this.run<Name>>
  }

  private send(job: string, values: readonly unknown[]): Promise<unknown> {
    this.worker ??= this.start()
    const answer = Promise.withResolvers<unknown>()
    this.lastId += 1
    this.waiting.set(this.lastId, answer)
    this.worker.postMessage({ id: this.lastId, job, values })
    return answer.promise
  }

  private start(): Worker {
    const worker = new Worker(new URL('./photoThread.ts', import.meta.url), { type: 'module', name: 'photos' })
    worker.onmessage = ({ data: { id, answer, error } }: MessageEvent<Answer>) => {
      const waiting = this.waiting.get(id)
      this.waiting.delete(id)
      if (error === undefined) waiting?.resolve(answer)
      else waiting?.reject(new Error(error))
    }
    worker.onerror = (event) => {
      worker.terminate()
      this.worker = undefined
      for (const { reject } of this.waiting.values()) reject(new Error(event.message || 'Photos can’t be worked on'))
      this.waiting.clear()
    }
    return worker
  }
}
