import type { Hono } from 'hono'
import { refuse } from '../answers.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { type Job, Jobs } from './Jobs.ts'

interface Reading {
  readonly read: (form: FormData, from: Person) => unknown
  /** The same text for the same pages; the form's "upload_id" unless said. */
  readonly uploadId?: (form: FormData) => Promise<string>
  readonly about?: (form: FormData, from: Person) => Job['about']
  /** What it does one after the other, as "progress_stage" tells it; its status unless said. */
  readonly stages?: readonly string[]
}

/** Where the pages of a form stand. */
const PAGES = ['images', 'gate_pass']

/** The calls of one kind of job. `read` says what its pages hold, also for a repeat: it changes nothing. */
export function jobCalls(api: Hono, world: World, path: string, { read, uploadId, about, stages }: Reading): void {
  const jobs = world.get(Jobs)
  api.post(path, async (c) => {
    const from = world.who(c)
    const { tenantId, id: userId } = from
    const form = await c.req.formData()
    const text = (name: string) => String(form.get(name) ?? '')
    if (!PAGES.some((name) => form.has(name))) refuse(400, 'No images')
    const result = await read(form, from)
    const id = text('upload_id') || ((await uploadId?.(form)) ?? '')
    const upload = { tenantId, userId, path, uploadId: id, shopId: text('shop_id'), about: about?.(form, from) }
    return Response.json({ job_id: jobs.submit(upload, result).id }, { status: 202 })
  })
  const wanted = (tenantId: string, id: string) => jobs.find(tenantId, path, id) ?? refuse(404, 'Job not found')
  const shown = (job: Job) => {
    const status = jobs.statusOf(job)
    return {
      id: job.id,
      status,
      shop_id: job.shopId,
      ...job.about,
      progress_stage: (status !== 'done' && stages?.[Math.floor(jobs.shareOf(job) * stages.length)]) || status,
      ...(['done', 'failed'].includes(status) && {
        completed_at: new Date(job.createdAt.getTime() + job.seconds * 1000).toISOString(),
      }),
      ...(status === 'done' && { result: job.result }),
      ...(status === 'failed' && { error_message: 'The pages could not be read.' }),
    }
  }
  api.get(path, (c) => {
    const { id } = world.who(c)
    const own = jobs.all.filter((job) => job.userId === id && job.path === path && !job.isForgotten)
    const limit = Number(c.req.query('limit')) || own.length
    return c.json({ jobs: own.toReversed().slice(0, limit).map(shown) })
  })
  api.get(`${path}/:id`, (c) => c.json(shown(wanted(world.who(c).tenantId, c.req.param('id') ?? ''))))
  api.delete(`${path}/:id`, (c) => {
    wanted(world.who(c).tenantId, c.req.param('id') ?? '').isCanceled = true
    return c.json({})
  })
}
