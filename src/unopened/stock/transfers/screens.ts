import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface TransferInput {
  /** The sender: the selected shop unless given. */
  readonly from?: { readonly id: string; readonly name: string }
}

/** Sends bottles to another shop, and counts those that come: the chat-first page. */
export const transferScreen = defineScreen<TransferInput>(() => import(`./TransferScreen.tsx`))
