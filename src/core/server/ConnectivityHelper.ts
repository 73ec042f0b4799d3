/*
 * Tells whether and how the phone is connected, and passes changes on to listeners. A known kind
 * is believed at once; for others the status depends on `reachable()`. One subscription, made in
 * the constructor, serves all listeners.
 */
import type { ConnectionKind, Connectivity } from '#platform/connectivity/Connectivity.ts'
import type { App } from '../App.ts'

export type ConnectivityStatus = 'wifi' | 'mobile' | 'ethernet' | 'none'

const KNOWN: readonly ConnectionKind[] = ['wifi', 'mobile', 'ethernet']

/** Whether this phone is online. Phones that report no connection are wrong at times, so our server is asked too. */
export class ConnectivityHelper {
  private readonly connectivity: Connectivity
  private readonly listeners = new Set<(status: ConnectivityStatus) => void>()

  constructor(app: App) {
    this.connectivity = app.platform.connectivity
    this.connectivity.onChange(async () => {
      // Without listeners, the server needn't be asked.
      if (!this.listeners.size) return
      const status = await this.getConnectivityStatus()
      for (const listener of this.listeners) listener(status)
    })
  }

  async isOnline(): Promise<boolean> {
    return this.connectivity.kind !== 'none' || this.connectivity.reachable()
  }

  async getConnectivityStatus(): Promise<ConnectivityStatus> {
    const { kind } = this.connectivity
    if (KNOWN.includes(kind)) return kind as ConnectivityStatus
    // A connection of unknown kind counts as 'wifi'.
    return (await this.connectivity.reachable()) ? 'wifi' : 'none'
  }

  addListener(listener: (status: ConnectivityStatus) => void) {
    // A function added twice is still called once per change, and one removal ends it.
    this.listeners.add(listener)
  }

  removeListener(listener: (status: ConnectivityStatus) => void) {
    this.listeners.delete(listener)
  }
}
