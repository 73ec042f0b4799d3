import type { App } from '#core/App.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface RegisterInput {
  /** Whose register it is, whatever shop is selected elsewhere. */
  readonly shop: { readonly id: string; readonly name: string }
  readonly photos?: readonly File[]
  /** Which pages they are. */
  readonly pages?: 'beer' | 'non_beer'
  /** Pages that nobody could read are sent anew, although others of the shop are under way. */
  readonly again?: boolean
}

/** Photographs the shop's stock register. Answers true when new pages were accepted. */
export const registerScreen = defineScreen<RegisterInput, true>(() => import(`./V2RegisterScreen.tsx`))

/** Follows the registers that this phone has sent, while somebody is signed in. */
export function followRegisters(app: App): () => void {
  let end: (() => void) | undefined
  let isWanted = true
  void import('#data/stock/register/RegisterDaud.ts').then(
    ({ RegisterDaud }) => {
      if (isWanted) end = app.get(RegisterDaud).start()
    },
    // The workspace Stock brings it as well, and the next start.
    () => {},
  )
  return () => {
    isWanted = false
    end?.()
  }
}
