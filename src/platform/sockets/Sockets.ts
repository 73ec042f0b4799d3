/** One live connection. Whoever opens it hears its end exactly once, also when it never opened. */
export interface SocketChannel {
  send(text: string): void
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
