import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import type { Person } from '../people/People.ts'
import { BALAJI } from '../people/tenants.ts'
import type { World } from '../World.ts'
import { drawRegisterPage } from './drawRegisterPage.ts'
import type { Picture } from './Picture.ts'
import { drawBankSlip, drawPerson, drawShop, drawSupplierSlip } from './scenes.ts'

const page = 'Main Road 12'

/** The demo world's pictures, and what `POST /standin/media` draws on order. */
export const scenes = {
  page: () => drawRegisterPage(page),
  large: () => drawRegisterPage(page, { longSide: 4000 }),
  sideways: () => drawRegisterPage(page, { isSideways: true }),
  blurred: () => drawRegisterPage(page, { isBlurred: true }),
  png: () => drawRegisterPage(page, { isPng: true }),
  'bank-slip': () => drawBankSlip('45000'),
  'supplier-slip': () => drawSupplierSlip('DB/1182'),
  shop: () => drawShop('Balaji Wines'),
  person: () => drawPerson('Suresh'),
  'no-picture': (): Picture => ({
    mime: 'image/jpeg',
    width: 0,
    height: 0,
    bytes: async () => new TextEncoder().encode('<!doctype html><title>Sign in to this network</title>'),
  }),
} as const
export type SceneName = keyof typeof scenes

interface Private {
  readonly tenantId: string
  readonly picture: Picture
}

/** Pictures that belong to a firm: nobody else gets them. */
export class Pictures {
  private readonly all = new Map<string, Private>()

  constructor(world: World) {
    for (const name of Object.keys(scenes) as SceneName[]) this.add(BALAJI.id, scenes[name](), pictureId(name))
    world.shows('pictures', () => [...this.all].map(([id, { tenantId }]) => ({ id, tenant_id: tenantId })))
  }

  add(tenantId: string, picture: Picture, id: string = crypto.randomUUID()): string {
    this.all.set(id, { tenantId, picture })
    return id
  }

  has = (id: string): boolean => this.all.has(id)

  /** What this person may see; to everybody else it isn't there. */
  seenBy(person: Person, id: string): Picture {
    const found = this.all.get(id)
    return found?.tenantId === person.tenantId ? found.picture : refuse(404, 'No such picture')
  }
}

/** The id of a picture of the demo world, the same at every start. */
export const pictureId = (name: SceneName): string => demoId(`picture ${name}`)
