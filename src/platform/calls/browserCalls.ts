import type { CallPlatform, SoundPlace } from './CallPlatform.ts'
import { ring } from './ring.ts'

const AUDIO = { echoCancellation: true, noiseSuppression: true }
const VIDEO = { width: { ideal: 640 }, height: { ideal: 480 }, frameRate: { ideal: 24, max: 30 } }

export const browserCalls: CallPlatform = {
  microphone: async (place) => {
    const deviceId = place && (await microphoneAt(place))
    return capture({ audio: { ...AUDIO, ...(deviceId && { deviceId: { exact: deviceId } }) } })
  },
  camera: (facingMode) => capture({ video: { ...VIDEO, facingMode } }),
  hasSoundPlaces: async () => Boolean((await microphoneAt('loud')) && (await microphoneAt('quiet'))),
  peer: async (iceServers) => new RTCPeerConnection({ iceServers: [...iceServers] }),
  play: async (sound, until) => {
    if (until.aborted) return
    const player = new Audio()
    player.srcObject = sound
    const play = () => void player.play().catch(() => {})
    play()
    // A page that nobody has touched since it was loaded may not make a sound yet.
    addEventListener('pointerdown', play, { signal: until })
    until.addEventListener('abort', () => {
      player.pause()
      player.srcObject = null
    })
  },
  ring,
}

async function capture(wish: MediaStreamConstraints): Promise<MediaStream | undefined> {
  return navigator.mediaDevices?.getUserMedia(wish).catch(() => undefined)
}

/** Android lists the places of a call's sound among the microphones, in English whatever language it speaks. */
async function microphoneAt(place: SoundPlace): Promise<string | undefined> {
  const devices = (await navigator.mediaDevices?.enumerateDevices().catch(() => [])) ?? []
  const microphones = devices.filter(({ kind, deviceId }) => kind === 'audioinput' && deviceId !== 'default')
  const loud = microphones.find(({ label }) => /speakerphone/i.test(label))
  if (place === 'loud' || !loud) return loud?.deviceId
  // Who has put in a headset doesn't want to hear it at the ear of the phone.
  const isEarpiece = ({ label }: MediaDeviceInfo) => /earpiece/i.test(label)
  const headset = microphones.find((one) => one !== loud && !isEarpiece(one) && /headset|bluetooth/i.test(one.label))
  return (headset ?? microphones.find(isEarpiece))?.deviceId
}
