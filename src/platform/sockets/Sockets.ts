/** One live connection. Whoever opens it hears its end exactly once, also when it never opened. */
export interface SocketChannel {
  /**
   * false when the line isn't open: nothing has left. Bytes don't queue either: on a slow line pictures would pile up,
   * and hold back every word that is said after them.
   */
  send(message: string | Uint8Array<ArrayBuffer>): boolean
  close(): void
}

export interface SocketListener {
  onOpen(): void
  onMessage(text: string): void
  onClose(): void
}

export interface Sockets {
  open(address: string, listener: SocketListener): SocketChannel
}
