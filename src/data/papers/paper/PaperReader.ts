import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { DebugLogService } from '#core/logging/DebugLogService.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'
import type { ReadText } from '#platform/ocr/TextReader.ts'
import { classifyText } from './classifyText.ts'
import { fieldBoxes } from './fieldBoxes.ts'
import { type KaagazPehchan, unknownPaper } from './KaagazPehchan.ts'
import { lineBoxes } from './lineBoxes.ts'
import type { FieldBoxes } from './photoBoxes.ts'

const LONGEST_MS = 6000
/** Larger takes longer, smaller loses the print. */
const SIDE = 1600
const MOST_EXPIRIES = 2
const MOST_KEPT = 12

/** Reads photographed papers on the phone, each photo once. It only helps: whatever it can't do is left to the server. */
export class PaperReader extends InApp {
  private readonly reader = this.app.platform.textReader
  private readonly photos = this.app.get(PhotoWorker)
  private readonly config = this.app.get(AppConfig)
  private readonly log = this.app.get(DebugLogService)
  private readonly queue = new KeyedQueue()
  private readonly known = new Map<string, Promise<ReadText | undefined>>()
  private state: 'new' | 'loading' | 'ready' = 'new'
  private expiries = 0

  /** Fetches the engine while the user is still busy with the camera. */
  async warmUp(): Promise<void> {
    const isWanted = this.config.feature('photo_classifier') || this.config.feature('precheck_field_boxes')
    if (this.state !== 'new' || !isWanted) return
    this.state = 'loading'
    const isLoaded = await this.reader.load().then(
      () => true,
      () => false,
    )
    this.state = isLoaded ? 'ready' : 'new'
  }

  /** Not recognised while the engine is still on its way: nobody waits for that. */
  async kindOf(photo: Blob, sha: string): Promise<KaagazPehchan> {
    const paper = await this.glance(photo, sha)
    // A page that lies on its side looks as empty as a wall. Turned it has lines, be it upside down.
    return paper.kind === 'photo' ? this.glance(photo, sha, 1) : paper
  }

  /** The same in half the time, for a live picture: only of a page that stands upright after so many quarter turns. */
  async glance(photo: Blob, sha: string, turns = 0): Promise<KaagazPehchan> {
    if (!this.config.feature('photo_classifier')) return unknownPaper
    const read = await this.read('KaagazPehchanak', photo, sha, turns)
    return read ? classifyText(read.text) : unknownPaper
  }

  async boxesOn(photo: Blob, sha: string): Promise<FieldBoxes> {
    if (!this.config.feature('precheck_field_boxes')) return {}
    const read = await this.read('TrayKhanaPadhak', photo, sha, 0)
    const boxes = this.config.feature('field_boxes_v2') ? fieldBoxes : lineBoxes
    return read ? boxes(read.lines, read) : {}
  }

  private read(who: string, photo: Blob, sha: string, turns: number): Promise<ReadText | undefined> {
    if (this.state !== 'ready' || this.expiries >= MOST_EXPIRIES) return Promise.resolve(undefined)
    const key = `${sha} ${turns}`
    const known = this.known.get(key)
    if (known) return known
    const reading = this.queue.run('read', () => this.readNow(who, photo, turns))
    this.known.set(key, reading)
    if (this.known.size > MOST_KEPT) this.known.delete(this.known.keys().next().value!)
    void reading.then((read) => read || this.known.delete(key))
    return reading
  }

  private async readNow(who: string, photo: Blob, turns: number): Promise<ReadText | undefined> {
    // A phone that is too slow for it would be kept busy for nothing.
    if (this.expiries >= MOST_EXPIRIES) return undefined
    try {
      const page = await this.photos.run('cut', photo, { turns, area: WHOLE, longSide: SIDE, quality: 92 })
      if (!page) return undefined
      const read = await this.reader.readText(page, LONGEST_MS)
      this.expiries = 0
      return read
    } catch (error) {
      this.expiries += 1
      this.log.info(who, `padhai gir gayi — ${error}`)
      return undefined
    }
  }
}
