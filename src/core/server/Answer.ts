/*
 * Decodes a reply's bytes to text, and that text to JSON, at the first use of each and keeps both.
 */
import { parseJson } from '../json/parseJson.ts'
import type { Answered } from './ServerRequest.ts'

export class Answer implements Answered {
  readonly answered = true
  readonly status: number
  readonly headers: Headers
  readonly bytes: Uint8Array<ArrayBuffer>
  private read?: { text: string; json?: unknown }

  constructor(of: Pick<Answered, 'status' | 'headers' | 'bytes'>) {
    this.status = of.status
    this.headers = of.headers
    this.bytes = of.bytes
  }

  get text(): string {
    this.read ??= { text: new TextDecoder().decode(this.bytes) }
    return this.read.text
  }

  get json(): unknown {
    const { text } = this
    const read = this.read!
    // Tests for the key, not its value: a body parsed to null isn't parsed again.
    if (!('json' in read)) read.json = parseJson(text)
    return read.json
  }
}
