import type { World } from '../World.ts'

export interface Job {
  readonly id: string
  readonly tenantId: string
  readonly path: string
  readonly uploadId: string
  readonly shopId: string
  readonly userId: string
  /** What a list of jobs tells of it, as the server writes it. */
  readonly about?: Readonly<Record<string, unknown>>
  readonly createdAt: Date
  readonly result: unknown
  /** How it ends, and after how many seconds. */
  readonly end: 'done' | 'failed'
  readonly seconds: number
  isCanceled: boolean
  isForgotten: boolean
}

type Upload = Pick<Job, 'tenantId' | 'path' | 'uploadId' | 'shopId' | 'userId' | 'about'> &
  Partial<Pick<Job, 'seconds'>>

interface Order {
  path: string
  seconds?: number
  end?: 'done' | 'failed'
  result?: unknown
  forget?: boolean
}

/** All long work of the server, whatever it reads. */
export class Jobs {
  readonly all: Job[] = []
  private readonly world: World
  private readonly orders: Order[] = []

  constructor(world: World) {
    this.world = world
  }

  order(order: Order): void {
    this.orders.push(order)
  }

  /**
   * The same upload gives the same job: a repeat after a lost answer is read and billed once. Pages that couldn't be
   * read are read anew.
   */
  submit(from: Upload, result: unknown): Job {
    const known = this.all.find(
      (job) =>
        from.uploadId &&
        job.uploadId === from.uploadId &&
        job.tenantId === from.tenantId &&
        !job.isForgotten &&
        !['failed', 'canceled'].includes(this.statusOf(job)),
    )
    if (known) return known
    const at = this.orders.findIndex(({ path }) => from.path.startsWith(path))
    const [order] = at < 0 ? [] : this.orders.splice(at, 1)
    return this.add(from, result, order)
  }

  /** Work that was done while its caller waited for it. */
  done(from: Upload, result: unknown): Job {
    return this.add(from, result, { path: from.path, seconds: 0 })
  }

  private add(from: Upload, result: unknown, order: Order | undefined): Job {
    const job: Job = {
      ...from,
      id: crypto.randomUUID(),
      createdAt: this.world.clock.now(),
      result: order?.result ?? result,
      end: order?.end ?? 'done',
      seconds: order?.seconds ?? from.seconds ?? 4,
      isCanceled: false,
      isForgotten: order?.forget ?? false,
    }
    this.all.push(job)
    return job
  }

  find(tenantId: string, path: string, id: string): Job | undefined {
    return this.all.find((job) => job.id === id && job.path === path && job.tenantId === tenantId && !job.isForgotten)
  }

  statusOf(job: Job): 'pending' | 'processing' | 'done' | 'failed' | 'canceled' {
    if (job.isCanceled) return 'canceled'
    const share = this.shareOf(job)
    if (share >= 1) return job.end
    return share >= 0.25 ? 'processing' : 'pending'
  }

  /** How much of its time has passed; 1 and more when it has ended. */
  shareOf(job: Job): number {
    const seconds = (this.world.clock.now().getTime() - job.createdAt.getTime()) / 1000
    return job.seconds > 0 ? seconds / job.seconds : 1
  }
}
