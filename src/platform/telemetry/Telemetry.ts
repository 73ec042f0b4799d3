/** Tells those who build the app how it is used and where it breaks. */
export interface Telemetry {
  event(name: string, fields: Readonly<Record<string, string | number | boolean>>): Promise<void>
  screen(name: string): Promise<void>
  user(id: string | undefined): Promise<void>
  property(name: string, value: string): Promise<void>
  crash(text: string): Promise<void>
  /** From now on each call to a server is timed. */
  timeCalls(): Promise<void>
}
