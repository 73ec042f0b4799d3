import type { Platform } from '#platform/Platform.ts'
import type { SocketChannel } from '#platform/sockets/Sockets.ts'

type Phone = Pick<Platform, 'sockets' | 'clock'>

export interface LineListener {
  readonly onMessage?: (text: string) => void
  /** Only of a line that was open. */
  readonly onClose?: () => void
}

const SAY_WITHIN_MS = 6000
/** A line that closes right after its last word may take that along. */
const SPOKEN_MS = 250

/** undefined when it doesn't open in that time. */
export function openLine(phone: Phone, address: string, withinMs: number, listener: LineListener = {}) {
  return new Promise<SocketChannel | undefined>((answer) => {
    let isOpen = false
    const channel = phone.sockets.open(address, {
      onOpen: () => {
        isOpen = true
        cancel()
        answer(channel)
      },
      onMessage: (text) => listener.onMessage?.(text),
      onClose: () => {
        cancel()
        if (isOpen) listener.onClose?.()
        else answer(undefined)
      },
    })
    const cancel = phone.clock.after(withinMs, () => channel.close())
  })
}

/** One word about a call that isn't talked on: that it is refused, or given up. */
export async function sayOnLine(phone: Phone, address: string, type: 'decline' | 'cancel'): Promise<void> {
  const line = await openLine(phone, address, SAY_WITHIN_MS)
  if (!line) return
  line.send(JSON.stringify({ type }))
  await phone.clock.wait(SPOKEN_MS)
  line.close()
}
