import { browserClock } from '#platform/clock/browserClock.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import { asText } from '../json/convert.ts'
import { ApiResponse, asObject } from '../server/ApiResponse.ts'
import { unanswered } from '../server/exchange.ts'
import { failureOf } from '../server/failureOf.ts'
import type { Answered, ServerReply, Unanswered } from '../server/ServerRequest.ts'
import type { ServerTransport } from '../server/ServerTransport.ts'

export interface PhotoJob {
  path: string
  fields: readonly (readonly [name: string, value: string])[]
  files: readonly { field: string; name: string; data: Blob }[]
  /** `attempt`: the line broke, and this try begins. Without one the server has them all. */
  onProgress?: (step: number, of: number, attempt?: number) => void
  /** Asked before every try: the user has given up. */
  stopped?: () => boolean
  /** Ends an upload that is under way. */
  signal?: AbortSignal
  /** All photos have left the phone: whoever ends it now will never hear the id of the job that they began. */
  onSent?: () => void
  clock?: Clock
}

const STEPS = 2
const WAITS_MS = [2000, 5000]
const STALL_SECONDS = 60
const READ_SECONDS = 30

/** Hands photos to the server, which reads them in its own time. The answer holds the job's id. */
export async function submitPhotoJob(server: ServerTransport, job: PhotoJob): Promise<ApiResponse<string>> {
  const { clock = browserClock(), stopped = () => false } = job
  const { generation } = server
  for (let attempt = 1; ; attempt++) {
    const reply = stopped() ? unanswered('stopped', false) : await send(server, job, generation)
    if (reply.answered) return idOf(reply, job)
    const wait = WAITS_MS[attempt - 1]
    if (!isLostLine(reply) || wait === undefined) return failureOf(reply)
    job.onProgress?.(1, STEPS, attempt + 1)
    await clock.wait(wait)
  }
}

function send(
  server: ServerTransport,
  { path, fields, files, signal, onSent }: PhotoJob,
  generation: number,
): Promise<ServerReply> {
  const form = new FormData()
  for (const [name, value] of fields) form.append(name, value)
  for (const { field, name, data } of files) form.append(field, data, name)
  // Ten pages need minutes on a village's network. The seconds count from the last byte that has left the phone.
  const limits = { headSeconds: STALL_SECONDS, bodySeconds: READ_SECONDS, signal }
  const size = files.reduce((sum, { data }) => sum + data.size, 0)
  const hear = onSent && { onSent: (bytes: number) => bytes >= size && onSent() }
  return server.send({ method: 'POST', path, form, tenant: 'needed', generation, once: true, ...limits, ...hear })
}

const isLostLine = ({ reason }: Unanswered) => reason === 'offline' || reason === 'timeout'

function idOf(reply: Answered, { onProgress }: PhotoJob): ApiResponse<string> {
  const { status, json } = reply
  const body = asObject(json)
  if (status !== 200 && status !== 202) return failureOf(reply)
  const id = asText(body?.job_id)
  if (!id) return new ApiResponse<string>({ success: false, statusCode: status, reason: 'unreadable' })
  onProgress?.(STEPS, STEPS)
  return new ApiResponse({ success: true, statusCode: status, data: id })
}
