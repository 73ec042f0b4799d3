/*
 * Puts a text into a plain-text file, named after its title and the present time, and hands it to
 * the platform's share function.
 */
import type { App } from '#core/App.ts'
import { formatDate } from '#core/time/dateText.ts'

/** As a file: many apps cut a long text. */
export async function shareText(
  app: App,
  title: string,
  textOf: () => Promise<string>,
): Promise<'done' | 'cancelled' | 'failed'> {
  try {
    const name = `${title.toLowerCase().replaceAll(' ', '-')}-${formatDate(app.platform.clock.now(), 'yyyy-MM-dd-HHmmss')}.txt`
    const file = new File([await textOf()], name, { type: 'text/plain' })
    // `await` matters here: without it, a share that rejects would pass by the `catch` and reach
    // the caller as an error instead of 'failed'.
    return await app.platform.share.share({ title, file })
  } catch {
    return 'failed'
  }
}
