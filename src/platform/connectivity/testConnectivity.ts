/*
 * Starts on wifi and changes when a test calls `become`, which sets the kind before it tells the
 * listeners. Assigning `kind` directly tells nobody.
 */
import type { ConnectionKind, Connectivity } from './Connectivity.ts'

export function testConnectivity(): Connectivity & { become(kind: ConnectionKind): void; kind: ConnectionKind } {
  const listeners = new Set<(kind: ConnectionKind) => void>()
  const connectivity = {
    kind: 'wifi' as ConnectionKind,
    onChange: (listener: (kind: ConnectionKind) => void) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    // Reads the present kind, so after `become('none')` the server counts as out of reach.
    reachable: async () => connectivity.kind !== 'none',
    become: (kind: ConnectionKind) => {
      connectivity.kind = kind
      for (const listener of listeners) listener(kind)
    },
  }
  return connectivity
}
