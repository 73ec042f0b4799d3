import { type PhotoJobs, photoJobs } from './photoJobs.ts'

type Call = { id: number; call: keyof PhotoJobs; values: never[] }

self.onmessage = async ({ data: { id, call, values } }: MessageEvent<Call>) => {
  try {
    const run = photoJobs[call] as (...values: never[]) => unknown
    self.postMessage({ id, answer: await run(...values) })
  } catch (error) {
    self.postMessage({ id, error: String(error) })
  }
}
