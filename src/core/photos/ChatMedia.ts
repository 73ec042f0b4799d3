import { InApp } from '../InApp.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { displaySize, probePhoto, withoutCameraNotes } from './imageHeader.ts'
import { PhotoWorker } from './PhotoWorker.ts'
import type { PhotoJobs } from './photoJobs.ts'

export const CHAT_PHOTO_BYTES = 204_800
const PAPER_BYTES = 1_996_800
const PAPER_LONG_SIDE = 3000

/** Makes photos small enough to upload on a bad network. What fits already is never decoded. */
export class ChatMedia extends InApp {
  private readonly worker = this.app.get(PhotoWorker)

  /** undefined: it is no photo that this phone can read. */
  forChat = async (photo: Blob, bytes = CHAT_PHOTO_BYTES): Promise<Blob | undefined> =>
    photo.size <= bytes ? withoutCameraNotes(photo) : this.tried('fitChat', photo, bytes)

  /** A photographed page that stays legible. What can't be read here is given back as it is. */
  async forPaper(photo: Blob): Promise<Blob> {
    const prepared = (await isReadyPaper(photo))
      ? await withoutCameraNotes(photo)
      : ((await this.tried('preparePaper', photo)) ?? photo)
    return (await this.within(prepared, PAPER_BYTES)) ?? prepared
  }

  /** For a page that the server found too large: as legible as the limit allows. */
  within = async (photo: Blob, bytes: number): Promise<Blob | undefined> =>
    photo.size <= bytes ? photo : this.tried('fitPaper', photo, bytes)

  private async tried<Job extends 'fitChat' | 'preparePaper' | 'fitPaper'>(
    job: Job,
    ...values: Parameters<PhotoJobs[Job]>
  ): Promise<Blob | undefined> {
    try {
      return await this.worker.run(job, ...values)
    } catch (error) {
      AppLogger.error('A photo could not be made smaller', error)
      return undefined
    }
  }
}

async function isReadyPaper(photo: Blob): Promise<boolean> {
  const info = await probePhoto(photo)
  if (info?.mime !== 'image/jpeg') return false
  const { width, height } = displaySize(info)
  return Math.max(width, height) <= PAPER_LONG_SIDE
}
