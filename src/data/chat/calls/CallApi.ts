import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { idNeverSentAgain } from '#core/pending/EntryId.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { type CallHistoryPage, type DirectoryUser, readCallHistoryPage, readDirectoryUser } from './callRecords.ts'

/** Of a call that the server has begun, or that rings here: what opens its line. */
export interface CallKey {
  readonly callId: string
  readonly roomToken: string | undefined
  /** Where its line is, unless at the usual place. */
  readonly wsUrl: string | undefined
}

interface BegunCall extends CallKey {
  readonly calleeName: string | undefined
}

type NotBegun = 'network' | 'busy' | 'initiate_failed'

const WITHIN = { headSeconds: 15, bodySeconds: 15 }

/** What the server can be asked about calls. */
export class CallApi extends InApp {
  private readonly server = this.app.get(ServerTransport)

  /** Whom the user may call. Rejects when it can't be had. */
  async directory(): Promise<readonly DirectoryUser[]> {
    const answer = await this.ask('directory', { path: '/api/calls/directory' })
    return answer.list('users', readDirectoryUser, 'skip')
  }

  /** Pages start at 1. Rejects when it can't be had. */
  async history(limit: number, page = 1): Promise<CallHistoryPage> {
    const query = { page: String(page), limit: String(limit) }
    return readCallHistoryPage(await this.ask('history', { path: '/api/calls/history', query }))
  }

  /** Who helps two phones to find each other. Empty when nobody is known. */
  async iceServers(): Promise<readonly RTCIceServer[]> {
    const request = {
      method: 'GET',
      path: '/api/calls/webrtc-config',
      headSeconds: 8,
      bodySeconds: 8,
      once: true,
    } as const
    const reply = await this.server.send(request)
    if (!reply.answered || reply.status !== 200) return []
    const servers = (reply.json as { ice_servers?: unknown } | undefined)?.ice_servers
    return Array.isArray(servers) ? servers : []
  }

  /** Lets the other phone ring. Sent once: a repeat would find both of them busy with the first. */
  async initiate(calleeId: string, type: string): Promise<BegunCall | NotBegun> {
    const json = { callee_id: calleeId, type }
    const reply = await this.server.send({
      method: 'POST',
      path: '/api/calls/initiate',
      json: withRequestId(json, idNeverSentAgain()),
      ...WITHIN,
      once: true,
    })
    if (!reply.answered) return 'network'
    if (reply.status === 409) return 'busy'
    if (reply.status !== 200 && reply.status !== 201) return 'initiate_failed'
    try {
      const answer = new JsonFields(reply.json)
      const call = answer.object('call', (call) => call)
      const callId = call?.anyText('id')
      if (!callId) return 'initiate_failed'
      return {
        callId,
        calleeName: call?.nonEmptyText('callee_name'),
        roomToken: answer.nonEmptyText('room_token'),
        wsUrl: answer.nonEmptyText('ws_url'),
      }
    } catch {
      return 'initiate_failed'
    }
  }

  private async ask(what: string, request: Pick<ServerRequest, 'path' | 'query'>): Promise<JsonFields> {
    const reply = await this.server.send({ method: 'GET', ...request, ...WITHIN })
    if (!reply.answered) throw new Error(reply.reason)
    if (reply.status !== 200) throw new Error(`${what} failed (${reply.status})`)
    return new JsonFields(reply.json)
  }
}
