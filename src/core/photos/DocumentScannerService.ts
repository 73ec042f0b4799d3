/*
 * Gets one photo from the camera or the gallery, lets the user crop it, and stores both versions.
 * The two public calls differ only in the screen that supplies the photo. Every ending of the
 * shared path, be it a refusal, a cancel, a success or an error, is turned into a `ScannerResult`.
 */
import { InApp } from '#core/InApp.ts'
import { DebugLogService } from '#core/logging/DebugLogService.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { PhotoScreens, type TakenPhoto } from '#core/photos/PhotoScreens.ts'
import { cancelledScan, classifyScannerError, failedScan, type ScannerConfig, type ScannerResult } from './scanner.ts'

const TAG = 'Scanner'
const FOLDER = 'scans'

/** Turns a paper document into cropped photos. It never rejects: whoever asks shows `error`, and ignores a cancel. */
export class DocumentScannerService extends InApp {
  private readonly clock = this.app.platform.clock
  private readonly files = this.app.get(PhotoFiles)
  private readonly screens = this.app.get(PhotoScreens)
  private readonly log = this.app.get(DebugLogService)

  /** With the camera. */
  scan = (config: ScannerConfig): Promise<ScannerResult> => this.takeAndCrop('Fallback scan', config, this.screens.take)

  /** From the pictures that the phone has. */
  galleryImport = (config: ScannerConfig): Promise<ScannerResult> =>
    this.takeAndCrop('Gallery import', config, this.screens.choose)

  private async takeAndCrop(
    what: string,
    { mode, maxWidth }: ScannerConfig,
    take: () => Promise<TakenPhoto>,
  ): Promise<ScannerResult> {
    // The time logged at the end includes what the user spends in both screens.
    const start = this.clock.now().getTime()
    this.log.info(TAG, `${what} starting - Mode: ${mode}`)
    try {
      const photo = await take()
      // Must come before the check for nothing: 'refused' is a truthy string, and would go on to
      // be written as if it were a photo.
      if (photo === 'refused') {
        this.log.error(TAG, 'Camera permission not granted after request')
        return failedScan('permissionDenied')
      }
      if (!photo) return this.cancelled('User cancelled the photo')
      // One random name ties the pair together: the crop is `scans/<id>.jpg`, the photo it came
      // from `scans/<id>_raw.jpg`.
      const name = `${FOLDER}/${crypto.randomUUID()}`
      await this.files.write(`${name}_raw.jpg`, photo)
      const cropped = await this.screens.crop(photo, { maxWidth })
      if (!cropped) {
        // A cancelled result carries no paths, so nobody could find this file later to delete it.
        await this.files.delete(`${name}_raw.jpg`)
        return this.cancelled('User cancelled cropping')
      }
      await this.files.write(`${name}.jpg`, cropped)
      this.log.success(TAG, `${what} COMPLETED in ${this.clock.now().getTime() - start}ms`)
      return {
        success: true,
        cancelled: false,
        images: [`${name}.jpg`],
        rawImages: [`${name}_raw.jpg`],
        metadata: { pages: 1, edges: false, enhancements: ['Manual crop'] },
      }
    } catch (error) {
      // Screens and file writes both end here when they reject, hence the `await` on each of them
      // inside the `try`.
      this.log.error(TAG, `${what} FAILED`, error)
      return classifyScannerError(error)
    }
  }

  private cancelled(why: string): ScannerResult {
    this.log.info(TAG, why)
    return cancelledScan
  }
}
