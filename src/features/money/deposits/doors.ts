import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface JamaInput {
  /** The shop whose cash it is. The selected one unless given. */
  readonly shopId?: string
  readonly shopName?: string
}

/** Takes cash to the bank. Answers true when the deposit is sent. */
export const jamaFormScreen = defineScreen<JamaInput, true>(() => import(`./JamaFormScreen.tsx`))
