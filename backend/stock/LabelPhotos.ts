import type { World } from '../World.ts'

type Face = 'front' | 'back'

interface LabelPhoto {
  readonly url: string
  readonly isVerified: boolean
  /** As the back label says it; 0 elsewhere. */
  readonly mrp: number
}

/** The photos that were taken of products' labels. */
export class LabelPhotos {
  private readonly all = new Map<string, LabelPhoto>()

  constructor(world: World) {
    world.shows('label_photos', () => Object.fromEntries(this.all))
  }

  of = (tenantId: string, productId: string, face: Face): LabelPhoto | undefined =>
    this.all.get(`${tenantId} ${productId} ${face}`)

  keep(tenantId: string, productId: string, face: Face, photo: LabelPhoto): void {
    this.all.set(`${tenantId} ${productId} ${face}`, photo)
  }
}
