import type { Camera, CameraSize, LiveCamera } from './Camera.ts'

/** TypeScript doesn't know it yet; Chromium on phones has it. */
declare const ImageCapture: (new (track: MediaStreamTrack) => { takePhoto(): Promise<Blob> }) | undefined

/** The live picture. A photo is as large as the lens gives it, except where it must be taken from the picture. */
const SMOOTH = { width: { ideal: 1920 }, height: { ideal: 1440 } }
const LARGEST = { width: { ideal: 4096 }, height: { ideal: 3072 } }

const SIZES: Readonly<Record<CameraSize, readonly [width: number, height: number]>> = {
  max: [4096, 3072],
  ultraHigh: [3840, 2160],
  veryHigh: [1920, 1080],
  high: [1280, 720],
}

/** Phones go by the kind, computers by the name. */
const SPREADSHEETS =
  '.xlsx,.xls,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet,application/vnd.ms-excel'

const REFUSALS: Readonly<Record<string, 'denied' | 'busy' | 'tooLarge'>> = {
  NotAllowedError: 'denied',
  NotReadableError: 'busy',
  AbortError: 'busy',
  OverconstrainedError: 'tooLarge',
}

const hasImageCapture = () => typeof ImageCapture !== 'undefined'

export function browserCamera(): Camera {
  let live: LiveCamera | undefined
  return {
    open: async () => {
      // Android gives a camera to one picture only.
      live?.stop()
      if (!navigator.mediaDevices) return 'missing'
      try {
        const video = { facingMode: 'environment', ...(hasImageCapture() ? SMOOTH : LARGEST) }
        live = liveCamera(await navigator.mediaDevices.getUserMedia({ video }))
        return live
      } catch (error) {
        return error instanceof DOMException && error.name === 'NotAllowedError' ? 'denied' : 'missing'
      }
    },
    openAs: async (size) => {
      live?.stop()
      if (!navigator.mediaDevices) return 'missing'
      const [width, height] = SIZES[size]
      // With photos of their own the picture is only looked at, and a finer one would cost every frame.
      const picture = hasImageCapture() ? SMOOTH : { width: { ideal: width }, height: { ideal: height } }
      try {
        const video = { facingMode: 'environment', ...picture }
        live = liveCamera(await navigator.mediaDevices.getUserMedia({ video }))
        return live
      } catch (error) {
        return (error instanceof DOMException && REFUSALS[error.name]) || 'missing'
      }
    },
    chooseFiles: ({ many = false, camera = false, pdfs = false, spreadsheets = false, any = false } = {}) =>
      new Promise((choose) => {
        const input = document.createElement('input')
        input.type = 'file'
        const accepted = pdfs ? 'application/pdf,image/jpeg,image/png' : 'image/*'
        if (!any) input.accept = spreadsheets ? SPREADSHEETS : accepted
        input.multiple = many
        if (camera) input.setAttribute('capture', 'environment')
        input.onchange = () => choose([...(input.files ?? [])])
        input.oncancel = () => choose([])
        input.click()
      }),
  }
}

/** Of a phone's lens; TypeScript doesn't know them yet. */
interface LensControls {
  readonly torch?: boolean
  readonly focusMode?: readonly string[]
  readonly exposureMode?: readonly string[]
}

function liveCamera(picture: MediaStream): LiveCamera {
  const [track] = picture.getVideoTracks()
  const can = (track?.getCapabilities?.() ?? {}) as LensControls
  const set = async (wish: object) => track?.applyConstraints({ advanced: [wish] })
  return {
    picture,
    takePhoto: async () => {
      if (track && hasImageCapture()) {
        const photo = await new ImageCapture!(track).takePhoto().catch(() => undefined)
        if (photo?.size) return photo
      }
      return frameOf(picture)
    },
    ...(can.torch && { light: (isOn: boolean) => set({ torch: isOn }) }),
    hold: async (isHeld) => {
      const mode = isHeld ? 'manual' : 'continuous'
      if (!can.focusMode?.includes(mode) || !can.exposureMode?.includes(mode)) return false
      await set({ focusMode: mode })
      await set({ exposureMode: mode })
      return true
    },
    stop: () => {
      for (const one of picture.getTracks()) one.stop()
    },
  }
}

/** Smaller than a photo, but every camera has it. */
async function frameOf(picture: MediaStream): Promise<Blob> {
  const video = document.createElement('video')
  video.muted = true
  video.srcObject = picture
  await video.play()
  const canvas = new OffscreenCanvas(video.videoWidth, video.videoHeight)
  canvas.getContext('2d')!.drawImage(video, 0, 0)
  video.srcObject = null
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.95 })
}
