import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface AccountInput {
  /** Missing for those who may not begin one. */
  readonly startChat?: (() => unknown) | undefined
}

/** Who is signed in, and where he can go from here. Answers what to do once the sheet is closed. */
export const accountSheet = defineScreen<AccountInput, () => unknown>(() => import(`./AccountSheet.tsx`), {
  as: 'sheet',
})
