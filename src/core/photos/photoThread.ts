import { type PhotoJobs, photoJobs } from './photoJobs.ts'

type Call = { id: number; call: keyof PhotoJobs; values: never[] }

self.onmessage = async ({ data: { id, call, values } }: MessageEvent<Call>) => {
  try {
    const run = photoJobs[call] as (...values: never[]) => unknown
    const answer = await run(...values)
    const bitmaps = [answer, ...Object.values(Object(answer))].filter((value) => value instanceof ImageBitmap)
    // Handed over: copying one takes the page a frame or two.
    self.postMessage({ id, answer }, { transfer: bitmaps })
  } catch (error) {
    self.postMessage({ id, error: String(error) })
  }
}
