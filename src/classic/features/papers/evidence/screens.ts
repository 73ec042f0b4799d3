import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface ExportInput {
  readonly shopId: string
  readonly shopName: string
}

/** Makes a pack of a shop's sealed days, for the excise inspector. */
export const exportScreen = defineScreen<ExportInput>(() => import(`./ExportScreen.tsx`))
