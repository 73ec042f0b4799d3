/** Messages between the windows of one phone. The sender doesn't hear itself. */
export interface Windows {
  post(topic: string, message: unknown): void
  hear(topic: string, listener: (message: unknown) => void): () => void
}
