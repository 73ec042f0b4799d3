import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface DocumentPreviewInput {
  readonly photo: Blob
  readonly title: string
}

/**
 * Shows a photographed paper as a scanner would have copied it. true: the photo is taken as it is; false: he wants
 * another one; undefined: what was there before stays.
 */
export const documentPreviewScreen = defineScreen<DocumentPreviewInput, boolean>(
  () => import(`./DocumentPreviewScreen.tsx`),
)
