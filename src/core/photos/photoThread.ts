import { type PhotoJobs, photoJobs } from './photoJobs.ts'

type Call = { id: number; job: keyof PhotoJobs; values: never[] }

self.onmessage = async ({ data: { id, job, values } }: MessageEvent<Call>) => {
  try {
    const run = photoJobs[job] as (...values: never[]) => unknown
    self.postMessage({ id, answer: await run(...values) })
  } catch (error) {
    self.postMessage({ id, error: String(error) })
  }
}
