/*
 * Holds registration tokens in memory and turns one into a tenant, its shops and an owner. A token
 * stands for one phone number: open hands it out, phoneOf looks it up and refuses it when it no
 * longer serves, and create spends it. Since create asks phoneOf again, callers may look at the
 * number first without using the token up.
 */
import { refuse } from '../answers.ts'
import { People, type Person } from '../people/People.ts'
import { secret } from '../people/Sessions.ts'
import { type Shop, Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

const TOKEN_LIVES = 900_000
const MOST_SHOPS = 20
const LONGEST_NAME = 60

interface Business {
  readonly name: string
  readonly ownerName: string
  readonly email: string
  readonly address: string
  readonly shopNames: readonly string[]
}

/** New firms, opened by numbers that nobody knew. */
export class Registrations {
  private readonly tokens = new Map<string, { phone: string; until: number; isUsed: boolean }>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
  }

  private now = () => this.world.clock.now().getTime()

  open(phone: string): string {
    const token = secret()
    this.tokens.set(token, { phone, until: this.now() + TOKEN_LIVES, isUsed: false })
    return token
  }

  /** The number that may open an account with this token. */
  phoneOf(token: unknown): string {
    const known = this.tokens.get(token as string) ?? refuse(401, 'Unknown registration token')
    // Looked at before the token's own state, so a second try after a successful registration is
    // told 409, not 410.
    if (this.world.get(People).withPhone(known.phone)) refuse(409, 'This number already has an account')
    // The end itself is too late: a token opened at 0 still serves at 899,999 ms and is refused at
    // 900,000.
    if (known.isUsed || known.until <= this.now()) refuse(410, 'The registration token has expired')
    return known.phone
  }

  create(token: unknown, business: Business): { owner: Person; shops: Shop[] } {
    const phone = this.phoneOf(token)
    checkShopNames(business.shopNames)
    // Comes after the name check, so a refused list leaves the token usable for another try.
    this.tokens.get(token as string)!.isUsed = true
    const people = this.world.get(People)
    const tenant = { id: crypto.randomUUID(), name: business.name }
    people.tenants.push(tenant)
    const shops = business.shopNames.map((name) =>
      this.world.get(Shops).add({ tenantId: tenant.id, name, address: business.address }),
    )
    // "Asha M Patil" gives Asha and "M Patil"; a single word leaves the last name empty.
    const [firstName = '', ...rest] = business.ownerName.split(/\s+/)
    const owner = people.add({
      tenantId: tenant.id,
      phone,
      firstName,
      lastName: rest.join(' '),
      email: business.email,
      role: 'owner',
      shopIds: shops.map((shop) => shop.id),
    })
    return { owner, shops }
  }
}

function checkShopNames(names: readonly string[]): void {
  const wrong = (code: string, error: string, shop_index?: number) => refuse(422, { error, code, shop_index })
  if (names.length > MOST_SHOPS) wrong('shops_too_many', `At most ${MOST_SHOPS} shops`)
  const seen = new Set<string>()
  names.forEach((name, index) => {
    if (!name) wrong('shop_name_required', 'A shop needs a name', index)
    // Spreading counts code points, so a vowel sign counts by itself, while a character of two
    // UTF-16 units counts once.
    if ([...name].length > LONGEST_NAME) wrong('shop_name_too_long', 'The name is too long', index)
    // Case does not matter: "Shop" and "shop" clash, and the index is that of the later one.
    if (seen.has(name.toLowerCase())) wrong('shop_name_duplicate', 'Two shops have the same name', index)
    seen.add(name.toLowerCase())
  })
}
