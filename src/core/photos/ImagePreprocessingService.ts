import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { type BlurScoreResult, UNMEASURED } from '#core/photos/clarity.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'

export interface PreprocessingResult {
  readonly success: boolean
  /** The enhanced copy, or the photo itself when nothing could be made better. */
  readonly file?: Blob
}

/** Photographed documents: how clear they are, and how to make them look like a scanner's copy. Never rejects. */
export class ImagePreprocessingService extends InApp {
  private readonly worker = this.app.get(PhotoWorker)
  private readonly clock = this.app.platform.clock

  async preprocessDocument(photo: Blob): Promise<PreprocessingResult> {
    return { success: true, file: (await this.enhanceDocument(photo)) ?? photo }
  }

  async enhanceDocument(photo: Blob): Promise<File | undefined> {
    try {
      const enhanced = await this.worker.run('enhance', photo)
      const name = `docscanner_${this.clock.now().getTime()}.jpg`
      return enhanced && new File([enhanced], name, { type: 'image/jpeg' })
    } catch (error) {
      AppLogger.error('A document could not be enhanced', error)
      return undefined
    }
  }

  async calculateBlurScore(photo: Blob): Promise<BlurScoreResult> {
    try {
      return await this.worker.run('clarity', photo)
    } catch (error) {
      AppLogger.error('A photo could not be measured', error)
      return UNMEASURED
    }
  }
}
