import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import type { Person } from '../people/People.ts'
import { BALAJI, LAKSHMI } from '../people/tenants.ts'
import type { World } from '../World.ts'

export interface Shop {
  readonly id: string
  readonly tenantId: string
  name: string
  address: string
  phone: string
  email: string
  licenseNumber: string
  /** Where its paper lies; '' when nobody has brought it. */
  licenseFile: string
  latitude?: number
  longitude?: number
  isActive: boolean
  /** Nobody works there any more, but what was done there keeps its name. */
  isDeleted: boolean
  /** As the shops' owners have written it over the years; "" when nobody has. */
  language: string
  readonly createdAt: Date
}

export class Shops {
  readonly all: Shop[] = []
  private readonly followers: ((shop: Shop) => void)[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const balaji: [name: string, address: string, language: string][] = [
      ['Balaji Wines Main Road', '12 Main Road', 'hi_IN'],
      ['Balaji Wines Station Road', '4 Station Road', 'kn'],
      ['Balaji Wines Market Yard', 'Gate 2, Market Yard', 'te-IN'],
      ['Balaji Wines Lake View', '31 Lake View Road', 'english'],
      ['Balaji Wines Bus Stand', 'Opposite the bus stand', 'Hinglish'],
      ['Balaji Wines Temple Street', '7 Temple Street', 'ta'],
      ['Balaji Wines Ring Road', '210 Ring Road', ''],
    ]
    // They have books of a month.
    const createdAt = new Date(world.clock.now().getTime() - 400 * 86_400_000)
    balaji.forEach(([name, address, language], index) => {
      const licenseNumber = `FL-2-${1041 + index}`
      const papers = index === 0 && { email: 'mainroad@example.com', licenseFile: 'licences/fl-2-1041.pdf' }
      this.add({ id: demoId(name), tenantId: BALAJI.id, name, address, language, licenseNumber, createdAt, ...papers })
    })
    const name = 'Lakshmi Wines New Road'
    this.add({ id: demoId(name), tenantId: LAKSHMI.id, name, address: '1 New Road', language: 'hi' })
    world.shows('shops', () => this.all)
  }

  add(shop: Pick<Shop, 'tenantId' | 'name'> & Partial<Shop>): Shop {
    const whole = {
      id: crypto.randomUUID(),
      address: '',
      phone: '',
      email: '',
      licenseNumber: '',
      licenseFile: '',
      isActive: true,
      isDeleted: false,
      language: '',
      createdAt: this.world.clock.now(),
      ...shop,
    }
    this.all.push(whole)
    for (const follow of this.followers) follow(whole)
    return whole
  }

  /** For what exists once in each shop, such as its groups: called for every shop there is, and for each that comes. */
  each(follow: (shop: Shop) => void): void {
    this.all.forEach(follow)
    this.followers.push(follow)
  }

  ofTenant = (id: string): Shop[] => this.all.filter(({ tenantId, isDeleted }) => tenantId === id && !isDeleted)

  withId = (id: unknown): Shop | undefined => this.all.find((shop) => shop.id === id)

  seenBy = (person: Person): Shop[] => this.all.filter((shop) => person.shopIds.includes(shop.id))

  /** The shop that somebody asks about: 403 when it isn't one of his. */
  of = (person: Person, id: unknown): Shop =>
    this.seenBy(person).find((shop) => shop.id === id) ?? refuse(403, 'This shop is not yours')

  /** The same by its id alone; all of his when none is named. */
  idsFor = (person: Person, id: unknown): readonly string[] => (id ? [this.of(person, id).id] : person.shopIds)
}
