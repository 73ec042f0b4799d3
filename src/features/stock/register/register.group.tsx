/*
 * Opens the register screen for photos from a group chat, with the group's shop, and follows the
 * progress there once pages were sent.
 */
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { JoinGroup } from '#features/chat/chat/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { registerScreen } from './screens.ts'
import { showProgress } from './showProgress.ts'

/** Pages of the register go to the shop whose group this is. */
export default ((group, app) => ({
  registerUpload: async (photos, pages) => {
    const id = group.dayTarget?.shopId ?? group.closeTarget?.shopId
    if (!id) return
    const name = app.get(ShopSelectionProvider).dukaanein.get(id) ?? group.title
    // Two photos become 1.jpg and 2.jpg; the screen uses the names as keys, so they must differ.
    const files = photos.map((photo, at) => new File([photo], `${at + 1}.jpg`, { type: photo.type }))
    const sent = await open(registerScreen, { shop: { id, name }, photos: files, ...(pages && { pages }) })
    if (sent) await showProgress(group, app)
  },
})) satisfies JoinGroup
