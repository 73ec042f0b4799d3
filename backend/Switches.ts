import { refuse } from './answers.ts'

interface Rule {
  /** How the address begins. */
  path: string
  method?: string
  /** How many more calls it meets. */
  times: number
}
interface FailRule extends Rule {
  status: number
  body?: unknown
  /** The server does its work, and the line is lost before the answer. */
  cut: boolean
}
interface DelayRule extends Rule {
  ms: number
  /** The request itself comes late, not its answer: it does its work even when nobody waits any more. */
  before: boolean
}

/** What a test has ordered for the next calls. */
export class Switches {
  private fails: FailRule[] = []
  private delays: DelayRule[] = []

  fail(fields: Record<string, unknown>): void {
    const status = fields.status ?? 500
    if (!Number.isInteger(status)) refuse(400, 'status is no number')
    this.fails.push({ ...readRule(fields), status: status as number, body: fields.body, cut: fields.cut === true })
  }

  delay(fields: Record<string, unknown>): void {
    if (typeof fields.ms !== 'number') refuse(400, 'ms is missing')
    this.delays.push({ ...readRule(fields), ms: fields.ms, before: fields.before === true })
  }

  clear(): void {
    this.fails = []
    this.delays = []
  }

  nextFail = (method: string, url: URL) => take(this.fails, method, url)
  nextDelay = (method: string, url: URL) => take(this.delays, method, url)
}

function readRule(fields: Record<string, unknown>): Rule {
  const { path, method, times = 1 } = fields
  if (typeof path !== 'string' || !path.startsWith('/')) refuse(400, 'path is missing, or does not begin with "/"')
  if (!Number.isInteger(times)) refuse(400, 'times is no whole number')
  return { path, times: times as number, ...(typeof method === 'string' ? { method: method.toUpperCase() } : {}) }
}

function take<T extends Rule>(rules: T[], method: string, url: URL): T | undefined {
  const address = url.pathname + url.search
  // A rule for "/" must not lock out the switches themselves.
  const meant = (rule: T) => !address.startsWith('/standin/') || rule.path.startsWith('/standin/')
  const rule = rules.find(
    (one) => one.times > 0 && address.startsWith(one.path) && meant(one) && (one.method ?? method) === method,
  )
  if (rule) rule.times--
  return rule
}
