export interface Clock {
  now(): Date
  wait(ms: number): Promise<void>
  /** Runs the work once; the answer cancels it. */
  after(ms: number, work: () => void): () => void
  every(ms: number, work: () => void): () => void
}
