import { InApp } from '#core/InApp.ts'
import type { PhoneSignIn } from '#platform/phoneSignIn/PhoneSignIn.ts'

/** Codes that the phone reads out of a message by itself. Most phones offer them on their keyboard instead. */
export class OTPAutoFillService extends InApp {
  private readonly open: () => Promise<PhoneSignIn> = () => this.app.platform.phoneSignIn()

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
