/*
 * Joins one group's `LiveLine` to a listener that gets typed events instead of raw text. The line
 * does the connecting and the pausing between attempts, while `hear` sorts each incoming text by
 * its `type` and passes on what has the right shape.
 */
import type { App } from '#core/App.ts'
import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import { readFrame } from '#core/json/readFrame.ts'
import { LiveLine } from '#core/server/LiveLine.ts'
import { type ChatMessage, readChatMessage } from './ChatMessage.ts'

interface ChatSocketListener {
  onConnect(): void
  onMessage(message: ChatMessage): void
  onTyping(userId: string): void
  onReceiptUpdate(): void
}

/** The live line of one open group. */
export class ChatSocket {
  private readonly groupId: string
  private readonly listener: ChatSocketListener
  private readonly line: LiveLine

  constructor(app: App, groupId: string, listener: ChatSocketListener) {
    this.groupId = groupId
    this.listener = listener
    this.line = new LiveLine(app, {
      path: '/chat/ws',
      query: { group_id: groupId },
      pauses: [1, 2, 5, 10, 20, 30],
      onConnect: () => listener.onConnect(),
      onText: (text) => this.hear(text),
    })
  }

  /** Observable. */
  get connected(): boolean {
    return this.line.connected
  }

  /**
   * These are arrow fields, so they keep their `this` when handed over as bare callbacks.
   */
  connect = (): Promise<void> => this.line.connect()
  reconnectNow = (): void => this.line.reconnectNow()
  sendTyping = (): void => void this.line.send({ type: 'typing' })
  close = (): void => this.line.close()

  /**
   * Frames of unknown type or wrong shape are dropped silently: `{"type":"typing","user_id":5}`
   * calls nobody.
   */
  private hear(text: string) {
    const frame = readFrame(text)
    if (frame?.type === 'message' && isJsonObject(frame.message)) {
      this.listener.onMessage(readChatMessage(new JsonFields(frame.message)))
    } else if (frame?.type === 'typing' && typeof frame.user_id === 'string') {
      // Unlike a receipt, this isn't compared with `groupId`.
      this.listener.onTyping(frame.user_id)
    } else if (frame?.type === 'receipt_update' && frame.group_id === this.groupId) {
      this.listener.onReceiptUpdate()
    }
  }
}
