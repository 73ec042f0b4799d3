import type { App } from '#core/App.ts'
import type { PhoneSignIn } from '#platform/phoneSignIn/PhoneSignIn.ts'

/** Codes that the phone reads out of a message by itself. Most phones offer them on their keyboard instead. */
export class OTPAutoFillService {
  private readonly open: () => Promise<PhoneSignIn>

  constructor(app: App) {
    this.open = () => app.platform.phoneSignIn()
  }

  /** The answer ends it. */
  listen(listener: (code: string) => void): () => void {
    let isWanted = true
    const hear = (text: string) => {
      const code = /\d{6}/.exec(text)?.[0]
      if (isWanted && code) listener(code)
    }
    const hearing = this.open().then((service) => service.onCode(({ code }) => hear(code)))
    // Without the phone service there is nothing to be read.
    hearing.catch(() => {})
    return () => {
      isWanted = false
      void hearing.then(
        (stop) => stop(),
        () => {},
      )
    }
  }
}
