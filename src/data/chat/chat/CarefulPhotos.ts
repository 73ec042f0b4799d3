import { endAll } from '#core/async/endAll.ts'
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
  private readonly lifecycle = this.app.platform.lifecycle

  /** undefined: it couldn't be made smaller. `path` names the photo after a restart. */
  async smaller(path: string, work: (photos: ChatMedia) => Promise<Blob | undefined>): Promise<Blob | undefined> {
    const [deaths, whose] = this.notes.getString(UNDER_WAY, '').split(' ', 2)
    const before = whose === encodeURI(path) ? Number(deaths) : 0
    if (before >= MOST_DEATHS) return undefined
    const note = (deaths: number) => this.notes.setString(UNDER_WAY, `${deaths} ${encodeURI(path)}`)
    // A page that ends while it is hidden was closed, by its user or by the phone: that says nothing of the photo.
    const count = () => note(this.lifecycle.state === 'front' ? before + 1 : before)
    count()
    const stop = endAll([this.lifecycle.onChange(count), this.lifecycle.onLeaving(() => note(before))])
    try {
      return (await Promise.race([work(this.photos), this.clock.wait(PATIENCE_MS)])) ?? undefined
    } finally {
      stop()
      // Also after a failure: the page has lived to see it.
      this.notes.remove(UNDER_WAY)
    }
  }
}
