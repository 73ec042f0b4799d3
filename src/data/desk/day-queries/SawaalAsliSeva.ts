import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { type ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { readSawaalDin, type SawaalDin } from './SawaalDin.ts'
import { readSawaalDinPoora, type SawaalDinPoora } from './SawaalDinPoora.ts'
import type { SawaalNatija, SawaalSeva } from './SawaalSeva.ts'

interface Wanted {
  readonly shopId?: string | undefined
  /** The first and the last day. */
  readonly se?: string | undefined
  readonly tak?: string | undefined
}

/** The questions as the server has them. */
export class SawaalAsliSeva extends InApp implements SawaalSeva {
  private readonly server = this.app.get(ApiClient)
  private readonly session: App['session'] = this.app.session

  async dinSuchi({ shopId, se, tak }: Wanted = {}): Promise<readonly SawaalDin[] | undefined> {
    const query = { ...(shopId && { shop_id: shopId }), ...(se && { from: se }), ...(tak && { to: tak }) }
    const answer = await this.read('/api/sales/day-queries', query)
    const fields = answer.success && answer.data
    return fields && Array.isArray(fields.value('days')) ? fields.list('days', readSawaalDin, 'skip') : undefined
  }

  async dinLao(shopId: string, date: string): Promise<SawaalDinPoora | undefined> {
    // A listed day without a date has no address.
    return shopId && date ? dayIn(await this.read(pathOf(shopId, date))) : undefined
  }

  jawabDo(shopId: string, date: string, key: string, choice: number, value: string): Promise<SawaalNatija> {
    return this.send(shopId, date, 'answer', { key, choice, ...(value && { value }) })
  }

  bandKaro(shopId: string, date: string, reason: string): Promise<SawaalNatija> {
    return this.send(shopId, date, 'close', reason ? { reason } : {})
  }

  phirKholo(shopId: string, date: string, reason: string): Promise<SawaalNatija> {
    return this.send(shopId, date, 'reopen', { reason })
  }

  /** Naming the session also keeps it from joining a read that began before the last answer was saved. */
  private read(path: string, query: Record<string, string> = {}) {
    return this.server.get(path, { query, read: fieldsIn, generation: this.session.generation })
  }

  private async send(shopId: string, date: string, what: string, body: object): Promise<SawaalNatija> {
    const answer = await this.server.post(`${pathOf(shopId, date)}/${what}`, { body, read: fieldsIn })
    if (!answer.success) return { code: codeIn(answer) }
    // It is done. Called a failure because the answer lacks the day, it would be done again.
    const day = dayIn(answer) ?? (await this.dinLao(shopId, date))
    return day ? { day } : { code: '' }
  }
}

const pathOf = (shopId: string, date: string) => apiPath`/api/sales/day-queries/${shopId}/${date}`

const fieldsIn = (json: unknown) => new JsonFields(asObject(json) ?? {})

const dayIn = (answer: ApiResponse<JsonFields>): SawaalDinPoora | undefined =>
  answer.success ? answer.data?.object('day', readSawaalDinPoora, 'skip') : undefined

/** A conflict hands its body on as data; other refusals keep it apart. */
function codeIn({ data, body, errors }: ApiResponse<JsonFields>): string {
  const bodies = [data?.json, body, asObject(errors?.server_body)]
  return bodies.map((one) => one?.code).find((code) => typeof code === 'string') ?? ''
}
