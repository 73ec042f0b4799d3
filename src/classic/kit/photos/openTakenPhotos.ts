import type { App } from '#core/App.ts'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { openPhotos } from '#kit/photos/openPhotos.ts'

type Viewer = Omit<Parameters<typeof openPhotos>[0], 'photos'>

/** `openPhotos` for those that lie on the phone, and that the server may not have yet. */
export async function openTakenPhotos(app: App, photos: readonly Blob[], viewer: Viewer): Promise<void> {
  const taken = photos.map((photo) => app.get(PhotoAddresses).take(photo))
  await openPhotos({ ...viewer, photos: taken.map(({ address }) => address) })
  for (const { release } of taken) release()
}
