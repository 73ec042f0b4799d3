import { AppConfig } from '#core/config/AppConfig.ts'
import { safeMediaFileName } from '#core/files/safeMediaFileName.ts'
import { InApp } from '#core/InApp.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import { penScreen } from '#features/papers/pen/screens.ts'
import { captureOneWithGuidedCamera } from '#features/papers/tray/screens.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { photoCamera } from '#kit/photos/doors.ts'
import { open } from '#kit/stack/open.tsx'

/** Brings photos and papers onto the phone's disk: a picked file can't be read any more after a restart. */
export class PickedFiles extends InApp {
  private readonly files = this.app.get(PhotoFiles)

  /** Their paths; none when he changed his mind. Rejects when nothing of what he chose can be read. */
  async pick(source: 'camera' | 'gallery' | 'file', title: string): Promise<readonly string[]> {
    const chosen =
      source === 'camera'
        ? await this.take(title)
        : await choosePhotos(this.app, { many: true, pdfs: source === 'file' })
    // A phone's picker shows other files too, whatever it is asked for.
    const fitting = chosen.filter(
      ({ type, name }) => type.startsWith('image/') || (source === 'file' && chatIsPdfPath(name)),
    )
    if (chosen.length && !fitting.length) throw new Error('Neither a photo nor a PDF')
    const paths: string[] = []
    for (const file of fitting) paths.push(await this.keep(file, file.name))
    return paths
  }

  /** A copy of the photo with what was drawn on it. */
  async drawOn(path: string): Promise<string | undefined> {
    const load = async () => {
      const photo = await this.app.platform.files.read(path)
      if (!photo) throw new Error('The photo is gone')
      return photo
    }
    const name = path.slice(path.lastIndexOf('/') + 1).replace(/\.[^.]*$/, '')
    let kept: string | undefined
    await open(penScreen, {
      load,
      captionOn: false,
      save: async ({ photo }) => {
        kept = await this.keep(photo, `${name}.jpg`)
      },
    })
    return kept
  }

  /** Bubble and server show the file by the last part of its path. */
  private async keep(file: Blob, name: string): Promise<string> {
    const path = `picked/${crypto.randomUUID()}/${safeMediaFileName(name, file.type).slice(-100)}`
    await this.files.write(path, file)
    return path
  }

  private async take(title: string): Promise<File[]> {
    const isGuided = this.app.get(AppConfig).feature('guided_camera3')
    const photo = isGuided ? await captureOneWithGuidedCamera(this.app, title) : await open(photoCamera)
    if (!photo || photo === 'refused') return []
    const time = this.app.platform.clock.now().getTime()
    return [new File([photo], `photo-${time}.jpg`, { type: photo.type || 'image/jpeg' })]
  }
}
