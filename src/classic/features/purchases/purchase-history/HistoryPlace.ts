import type { App } from '#core/App.ts'

/** How far the list was scrolled, as long as the app runs. The next person begins at its top. */
export class HistoryPlace {
  offset = 0

  constructor({ session }: App) {
    session.onChange(() => {
      this.offset = 0
    })
  }
}
