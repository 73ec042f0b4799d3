/*
 * Wraps the browser's WebSocket so that its end is told once, whichever comes first: a failed
 * start, the socket's own close event or a call of `close`.
 */
import type { Sockets } from './Sockets.ts'

export const browserSockets: Sockets = {
  open: (address, listener) => {
    let ended = false
    const end = () => {
      if (ended) return
      ended = true
      listener.onClose()
    }
    const socket = connect(address)
    // Deferred, so that the caller holds its channel before it hears of the end.
    if (!socket) queueMicrotask(end)
    socket?.addEventListener('open', () => !ended && listener.onOpen())
    socket?.addEventListener('message', ({ data }) => !ended && listener.onMessage(String(data)))
    socket?.addEventListener('close', end)
    return {
      send: (message) => {
        if (ended || socket?.readyState !== WebSocket.OPEN) return false
        if (typeof message !== 'string' && socket.bufferedAmount > 0) return false
        socket.send(message)
        return true
      },
      close: () => {
        socket?.close()
        // On a dead line the browser's own word comes a minute later.
        queueMicrotask(end)
      },
    }
  },
}

function connect(address: string): WebSocket | undefined {
  // The constructor throws on an address it can't parse; that becomes an ordinary end.
  try {
    return new WebSocket(address)
  } catch {
    return undefined
  }
}
