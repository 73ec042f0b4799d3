import type { Phone } from './Phone.ts'

interface Watched {
  readonly peers: RTCPeerConnection[]
  readonly tracks: MediaStreamTrack[]
}

/** Before the app opens: allows the microphone, and notes what its calls are made of. */
export async function watchCalls(phone: Phone): Promise<void> {
  await phone.allow('microphone')
  await phone.page.addInitScript(() => {
    const Peer = RTCPeerConnection
    const peers: RTCPeerConnection[] = []
    const tracks: MediaStreamTrack[] = []
    Object.assign(globalThis, { peers, tracks })
    globalThis.RTCPeerConnection = class extends Peer {
      constructor(settings?: RTCConfiguration) {
        super(settings)
        peers.push(this)
      }
    }
    const { mediaDevices } = navigator
    const capture = mediaDevices.getUserMedia.bind(mediaDevices)
    mediaDevices.getUserMedia = async (wish) => {
      const stream = await capture(wish)
      tracks.push(...stream.getTracks())
      return stream
    }
  })
}

/** How many packets of sound have come from the other side. */
export const heard = ({ page }: Phone): Promise<number> =>
  page.evaluate(async () => {
    const { peers } = globalThis as unknown as Watched
    const stats = [...((await peers.at(-1)?.getStats())?.values() ?? [])]
    return stats.find(({ type, kind }) => type === 'inbound-rtp' && kind === 'audio')?.packetsReceived ?? 0
  })

/** Microphones and cameras that are still on. */
export const listening = ({ page }: Phone): Promise<number> =>
  page.evaluate(
    () => (globalThis as unknown as Watched).tracks.filter(({ readyState }) => readyState === 'live').length,
  )
