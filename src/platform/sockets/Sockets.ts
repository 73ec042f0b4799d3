/** One live connection. Whoever opens it hears its end exactly once, also when it never opened. */
export interface SocketChannel {
  /** false when the line isn't open: nothing has left. */
  send(text: string): boolean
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
