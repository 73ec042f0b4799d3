/** Tokens and ids, encrypted on the phone's disk. Every call may fail: a failed read isn't an absent value. */
export interface Secrets {
  read(name: string): Promise<string | undefined>
  write(name: string, value: string): Promise<void>
  delete(name: string): Promise<void>
  readAll(): Promise<Record<string, string>>
  deleteAll(): Promise<void>
}
