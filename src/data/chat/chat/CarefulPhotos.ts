import { InApp } from '#core/InApp.ts'
import { ChatMedia } from '#core/photos/ChatMedia.ts'

const UNDER_WAY = 'chat_photo_under_way'
const MOST_DEATHS = 2
const PATIENCE_MS = 120_000

/**
 * Makes photos smaller for the outbox, which goes on whatever happens. One too large for the phone's memory ends the
 * page without a word, and would end it again at each start: after the second time it is left as it is.
 */
export class CarefulPhotos extends InApp {
  private readonly photos = this.app.get(ChatMedia)
  private readonly notes = this.app.platform.preferences
  private readonly clock = this.app.platform.clock

  /** undefined: it couldn't be made smaller. `path` names the photo after a restart. */
  async smaller(path: string, work: (photos: ChatMedia) => Promise<Blob | undefined>): Promise<Blob | undefined> {
    const [deaths, whose] = this.notes.getString(UNDER_WAY, '').split(' ', 2)
    const before = whose === encodeURI(path) ? Number(deaths) : 0
    if (before >= MOST_DEATHS) return undefined
    this.notes.setString(UNDER_WAY, `${before + 1} ${encodeURI(path)}`)
    try {
      return (await Promise.race([work(this.photos), this.clock.wait(PATIENCE_MS)])) ?? undefined
    } finally {
      // Also after a failure: the page has lived to see it.
      this.notes.remove(UNDER_WAY)
    }
  }
}
