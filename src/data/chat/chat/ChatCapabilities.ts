import { SingleFlight } from '#core/async/SingleFlight.ts'
import { InApp } from '#core/InApp.ts'
import { ChatApi, type ChatApiResult } from './ChatApi.ts'

export interface Capabilities {
  /** Photos may be drawn on. */
  readonly photoMarkup: boolean
  /** A photo may go as a photo, and not as a page to be checked. */
  readonly normalPhoto: boolean
}

const NOTHING: Capabilities = { photoMarkup: false, normalPhoto: false }
const MOST_BYTES = 4096

/** What the server can do with photos in the chat. Asked once in a session; a failed question is asked again. */
export class ChatCapabilities extends InApp {
  private readonly api = this.app.get(ChatApi)
  private readonly session = this.app.session
  private readonly flights = new SingleFlight<number, ChatApiResult<Capabilities>>()
  private known: { readonly generation: number; readonly capabilities: Capabilities } | undefined

  /** Nothing is possible until the server has said so, in this session. */
  async ask(): Promise<Capabilities> {
    const { generation } = this.session
    if (this.known?.generation === generation) return this.known.capabilities
    const { value } = await this.flights.run(generation, () =>
      this.api.call(
        {
          method: 'GET',
          path: '/api/chat/capabilities',
          tenant: 'ifKnown',
          seconds: 8,
          maxBytes: MOST_BYTES,
          redirect: 'error',
          generation,
        },
        (answer) => ({
          photoMarkup: answer.isTrue('chat_photo_markup'),
          normalPhoto: answer.isTrue('chat_normal_photo'),
        }),
      ),
    )
    if (!value || generation !== this.session.generation) return NOTHING
    this.known = { generation, capabilities: value }
    return value
  }
}
