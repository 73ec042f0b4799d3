import type { JsonObject } from '#core/json/JsonFields.ts'

/** A page as it leaves the tray. */
export interface TrayPanna {
  readonly path: string
  /** With the first page only. */
  readonly caption: string
  /** Goes into the message's metadata. */
  readonly extra: JsonObject
  /** Of the message that it becomes: handed over twice, it is still one. */
  readonly clientMsgId: string
}
