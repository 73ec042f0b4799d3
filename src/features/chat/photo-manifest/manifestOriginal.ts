import type { PhotoManifestSource } from '#data/chat/photo-manifest/photoManifest.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The paper behind a row of the list. */
export const manifestOriginal = defineScreen<{ source: PhotoManifestSource }>(() => import(`./ManifestOriginal.tsx`))
