interface Answer {
  readonly id: number
  readonly answer?: unknown
  readonly error?: string
}

/** Calls into a worker, which starts with the first of them, and anew after one that broke it. */
export class WorkerCalls {
  private worker: Worker | undefined
  private readonly start: () => Worker
  private readonly onBroken: () => void
  private readonly waiting = new Map<number, PromiseWithResolvers<unknown>>()
  private lastId = 0

  /** `onBroken`: all that lay in the worker is gone. Called before those who wait hear of it. */
  constructor(start: () => Worker, onBroken: () => void = () => {}) {
    this.start = start
    this.onBroken = onBroken
  }

  /** The worker gets `{ id, call, values }` and posts `{ id, answer }` or `{ id, error }`. */
  send(call: string, values: readonly unknown[], handedOver: Transferable[] = []): Promise<unknown> {
    this.worker ??= this.open()
    const answer = Promise.withResolvers<unknown>()
    this.lastId += 1
    this.waiting.set(this.lastId, answer)
    this.worker.postMessage({ id: this.lastId, call, values }, handedOver)
    return answer.promise
  }

  /** Frees all that the worker holds. What it was still doing is never answered. */
  end(): void {
    this.worker?.terminate()
    this.worker = undefined
    this.waiting.clear()
  }

  private open(): Worker {
    const worker = this.start()
    worker.onmessage = ({ data: { id, answer, error } }: MessageEvent<Answer>) => {
      const waiting = this.waiting.get(id)
      this.waiting.delete(id)
      if (error === undefined) waiting?.resolve(answer)
      else waiting?.reject(new Error(error))
    }
    worker.onerror = (event) => {
      worker.terminate()
      this.worker = undefined
      this.onBroken()
      // Without words of its own its file didn't come.
      const why = event.message || 'Could not connect to server. Please check your internet connection.'
      for (const { reject } of this.waiting.values()) reject(new Error(why))
      this.waiting.clear()
    }
    return worker
  }
}
