import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { type KeptTray, type KeptTrays, keptPreviews } from '#data/papers/precheck/KeptTrays.ts'
import { type ChatMediaPick, mediaPreview } from '#features/papers/media-preview/screens.ts'
import { open } from '#kit/stack/open.tsx'
import type { Answering, GroupFiles } from './GroupFiles.ts'
import { PickedFiles } from './PickedFiles.ts'
import { tellPdfsRefused } from './tellPdfsRefused.tsx'

/** What stands in previews, remembered like the photos of a tray. */
export class KeptPreviews extends InApp {
  readonly notes: KeptTrays = keptPreviews(this.app)
}

/** One preview, from its opening until its files are in the outbox or given up. */
export class PreviewRun extends InApp {
  private readonly files: GroupFiles
  private readonly answering: Answering
  private readonly picked = this.app.get(PickedFiles)
  private readonly notes: KeptTrays
  private readonly note: KeptTray
  /** Every file that was ever in it, with the message that it becomes. */
  private readonly offered = new Map<string, string>()
  private gone: readonly string[] = []
  private readonly leaving = Promise.withResolvers<void>()
  /** Ends as soon as the preview does: whoever attaches the next photo needn't wait until the disk knows of this one. */
  readonly left = this.leaving.promise

  constructor(app: App, files: GroupFiles, answering: Answering) {
    super(app)
    this.files = files
    this.answering = answering
    this.notes = app.get(KeptPreviews).notes
    this.note = this.notes.open(files.group.group.id)
  }

  /** `onKept`: a restart would bring the files back here, or they have gone. */
  async open(paths: readonly string[], caption: string, onKept: () => unknown = () => {}): Promise<void> {
    const isSameSession = this.app.session.sameAsNow()
    this.offer(paths)
    const isKept = await this.remember({ paths, caption })
    if (isKept) await onKept()
    // He has left the group already: they wait for him there.
    if (!this.files.group.isCurrent) return this.note.end()
    const sent = await open(mediaPreview, {
      paths,
      initialCaption: caption,
      pickFromCamera: () => this.more('camera'),
      pickFromGallery: () => this.more('gallery'),
      retake: async () => (await this.more('camera'))[0],
      annotate: this.pen,
      onChange: (pick) => void this.remember(pick),
      onSend: (pick) => this.send(pick),
    })
    this.leaving.resolve()
    // Led elsewhere, or signed out: then they wait here for their owner.
    if (sent && isSameSession()) {
      await this.cleanUp()
      if (!isKept) await onKept()
    }
    this.note.end()
    if (sent && this.gone.length < sent.paths.length) await tellPdfsRefused(this.app)
  }

  /** A photo of a shop's paper stays as it was taken. */
  private get pen() {
    if (this.files.group.group.shopId || !this.app.get(AppConfig).feature('chat_photo_pen')) return undefined
    return async (path: string) => {
      const drawn = await this.picked.drawOn(path)
      if (drawn) this.offer([drawn])
      return drawn
    }
  }

  private async more(source: 'camera' | 'gallery'): Promise<readonly string[]> {
    const paths = await this.picked.pick(source, this.files.group.title)
    this.offer(paths)
    return paths
  }

  private offer(paths: readonly string[]) {
    for (const path of paths) this.offered.set(path, this.notes.known(path)?.clientMsgId ?? crypto.randomUUID())
  }

  /** On a full phone the preview works all the same; it only wouldn't come back. */
  private remember({ paths, caption }: ChatMediaPick): Promise<boolean> {
    const { replyToId } = this.answering
    const pages = paths.map((path) => ({ path, clientMsgId: this.offered.get(path)!, caption, replyToId }))
    return this.note.write(pages).then(
      () => true,
      () => false,
    )
  }

  private async send({ paths, caption }: ChatMediaPick): Promise<void> {
    this.gone = await this.files.send(paths, {
      ...this.answering,
      caption,
      idOf: (path) => this.offered.get(path)!,
    })
    this.leaving.resolve()
  }

  private async cleanUp(): Promise<void> {
    await this.notes.sent(this.gone)
    await this.note.write([]).catch(() => {})
    for (const path of this.offered.keys()) if (!this.gone.includes(path)) void this.note.discard(path)
  }
}
