import type { SocketChannel, SocketListener } from '#platform/sockets/Sockets.ts'
import { refuse } from './answers.ts'

/** The server's end of a live connection. */
export interface ServerSocket {
  readonly url: URL
  /** A text as it is, anything else as JSON. */
  send(message: unknown): void
  close(): void
  onText(hear: (text: string) => void): void
  onBytes(hear: (bytes: Uint8Array<ArrayBuffer>) => void): void
  onClose(hear: () => void): void
}

/** Runs when somebody connects. A refusal thrown here, and the connection never opens. */
export type AcceptSocket = (socket: ServerSocket) => void

/** All open connections, whether they came through a port or from a test in the same process. */
export class LiveSockets {
  private readonly open = new Set<{ cut(): void }>()
  private readonly accepts = new Map<string, AcceptSocket>()

  accept(path: string, accept: AcceptSocket): void {
    this.accepts.set(path, accept)
  }

  /** Cuts every line, as a lost network would. */
  closeAll(): void {
    for (const line of [...this.open]) line.cut()
  }

  connect(url: URL, phone: SocketListener, ready: Promise<void>): SocketChannel {
    const hears: ((text: string) => void)[] = []
    const byteHears: ((bytes: Uint8Array<ArrayBuffer>) => void)[] = []
    const ends: (() => void)[] = []
    let ended = false
    // One chain keeps everything in the order in which it was sent, and nothing arrives within the call that sends it.
    let last = ready
    const later = (step: () => void) => {
      last = last.then(step)
    }
    const line = {
      cut: () => {
        if (ended) return
        ended = true
        this.open.delete(line)
        for (const hear of ends) hear()
        later(() => phone.onClose())
      },
    }
    const socket: ServerSocket = {
      url,
      send: (message) => {
        const text = typeof message === 'string' ? message : JSON.stringify(message)
        later(() => {
          if (!ended) phone.onMessage(text)
        })
      },
      close: line.cut,
      onText: (hear) => void hears.push(hear),
      onBytes: (hear) => void byteHears.push(hear),
      onClose: (hear) => void ends.push(hear),
    }
    last = ready
      .then(() => {
        if (ended) return
        const accept = this.accepts.get(url.pathname) ?? refuse(404, 'No such socket')
        accept(socket)
        if (ended) return
        this.open.add(line)
        phone.onOpen()
      })
      .catch(line.cut)
    return {
      send: (message) => {
        if (!this.open.has(line)) return false
        later(() => {
          if (ended) return
          if (typeof message === 'string') for (const hear of hears) hear(message)
          else for (const hear of byteHears) hear(message)
        })
        return true
      },
      // What was said before it is still heard.
      close: () => (this.open.has(line) ? later(line.cut) : line.cut()),
    }
  }
}
