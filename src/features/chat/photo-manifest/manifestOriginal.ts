import type { PhotoManifestSource } from '#data/chat/chat/photoManifest.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The paper behind a row of the list. */
export const manifestOriginal = defineScreen<{ source: PhotoManifestSource }>(() => import(`./ManifestOriginal.tsx`))
