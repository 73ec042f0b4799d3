import type { App } from '#core/App.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import type { JoinGroup, OpenGroup } from '#features/chat/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { registerScreen } from './screens.ts'

/** Pages of the register go to the shop whose group this is. */
export default ((group, app) => ({
  registerUpload: async (photos, pages) => {
    const id = group.dayTarget?.shopId ?? group.closeTarget?.shopId
    if (!id) return
    const name = app.get(ShopSelectionProvider).dukaanein.get(id) ?? group.title
    const files = photos.map((photo, at) => new File([photo], `${at + 1}.jpg`, { type: photo.type }))
    const sent = await open(registerScreen, { shop: { id, name }, photos: files, ...(pages && { pages }) })
    if (sent) await showProgress(group, app)
  },
})) satisfies JoinGroup

/** The group asks for the register until the desk has it: some seconds after the photos have gone. */
async function showProgress(group: OpenGroup, app: App): Promise<void> {
  const { RegisterDaud } = await import('#data/stock/RegisterDaud.ts')
  const refresh = new RunOnceMore(() => group.refresh(), 1000, app.platform.clock)
  const end = app.get(RegisterDaud).onChange(() => {
    if (group.isCurrent) refresh.ask().catch(() => {})
    else end()
  })
}
