import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { BALAJI, LAKSHMI, type Tenant } from './tenants.ts'

export interface Person {
  readonly id: string
  readonly tenantId: string
  /** Ten digits; one from abroad has its country before it: "+971501234567". */
  phone: string
  firstName: string
  lastName: string
  email: string
  address?: string
  /** The greeting that he has chosen. */
  tagLine?: string
  role: string
  shopIds: string[]
  isActive: boolean
  /** Out of the team: in no list any more, but what he has done keeps his name. */
  isRemoved: boolean
  /** He has deleted his account, and his number is free for a new one. */
  isDeleted: boolean
  /** On how many phones this person may be signed in at once. */
  readonly maxDevices: number
  readonly hasSecondFactor: boolean
  readonly createdAt: Date
  /** In rupees, for a month. */
  salary?: number
  /** Only their names: the photos themselves stay on the phone where they were taken. */
  profileImage?: string
  certificateImage?: string
}

type NewPerson = Pick<Person, 'tenantId' | 'phone' | 'firstName' | 'role' | 'shopIds'> & Partial<Person>

export class People {
  readonly tenants: Tenant[] = [BALAJI, LAKSHMI]
  readonly all: Person[] = []
  private readonly firstTenant = new Map<string, string>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const shops = world.get(Shops).all
    const shopsOf = (tenant: Tenant) => shops.filter((shop) => shop.tenantId === tenant.id).map((shop) => shop.id)
    const seven = shopsOf(BALAJI)
    const team: [name: string, role: string, shopIds: string[], more?: Partial<Person>][] = [
      ['Ramesh Agarwal', 'owner', seven, { email: 'ramesh@example.com' }],
      ['Sunita Agarwal', 'admin', seven, { email: 'sunita@example.com' }],
      ['Vikram Rao', 'manager', seven],
      ['Deepa Nair', 'assistant_manager', seven],
      ['Arjun Mehta', 'executive', seven.slice(0, 2)],
      ['Suresh Yadav', 'salesman', seven.slice(0, 1), { salary: 15_000 }],
      ['Imran Shaikh', 'salesman', seven.slice(0, 1)],
      ['Kiran Gowda', 'salesman', seven.slice(1, 2), { maxDevices: 2 }],
      ['Lakshman Reddy', 'salesman', seven.slice(1, 2), { hasSecondFactor: true }],
      ['Meena Kumari', 'owner', shopsOf(LAKSHMI), { tenantId: LAKSHMI.id, email: 'meena@example.com' }],
    ]
    const { createdAt } = shops[0]!
    team.forEach(([name, role, shopIds, more], index) => {
      const [firstName = '', lastName = ''] = name.split(' ')
      const phone = String(9_000_000_001 + index)
      this.add({
        id: demoId(phone),
        tenantId: BALAJI.id,
        phone,
        firstName,
        lastName,
        role,
        shopIds,
        createdAt,
        ...more,
      })
    })
    // One who works with his number from abroad, and one who has left, and never told a last name.
    for (const more of [
      { phone: '+971501234567', firstName: 'Yusuf', lastName: 'Khan' },
      { phone: '9000000019', firstName: 'Gopal', isActive: false },
    ]) {
      const place = { tenantId: BALAJI.id, role: 'salesman', shopIds: seven.slice(6) }
      this.add({ id: demoId(more.phone), createdAt, ...place, ...more })
    }
    world.shows('tenants', () => this.tenants)
    world.shows('people', () => this.all)
  }

  add(person: NewPerson): Person {
    const whole = {
      id: crypto.randomUUID(),
      lastName: '',
      email: '',
      isActive: true,
      isRemoved: false,
      isDeleted: false,
      maxDevices: 10,
      hasSecondFactor: false,
      createdAt: this.world.clock.now(),
      ...person,
    }
    this.all.push(whole)
    return whole
  }

  /** In several firms at once: the one that he has chosen, else one that still lets him in. */
  withPhone(phone: string): Person | undefined {
    const own = this.all.filter((person) => person.phone === phone && !person.isDeleted)
    const open = own.filter((person) => person.isActive)
    return open.find((person) => person.tenantId === this.firstTenant.get(phone)) ?? open[0] ?? own[0]
  }

  /** What the next sign-in with this number opens. */
  openFirst = (phone: string, tenantId: string): void => void this.firstTenant.set(phone, tenantId)

  /** Those whom the firm's own list shows. */
  teamOf = (tenantId: string): Person[] => this.all.filter((one) => one.tenantId === tenantId && !one.isRemoved)

  /** For switches and the demo's own story, which name somebody by number: also one who has gone meanwhile. */
  known(phone: unknown): Person {
    const digits = digitsOf(phone)
    const person = this.withPhone(digits) ?? this.all.find((one) => one.phone === digits)
    return person ?? refuse(404, 'Nobody has this number')
  }

  withId = (id: string): Person | undefined => this.all.find((person) => person.id === id)

  tenant = (id: string): Tenant => this.tenants.find((tenant) => tenant.id === id)!
}

/** "+919000000001" and "9000000001" are one number. */
export const digitsOf = (phone: unknown): string => String(phone ?? '').replace(/^\+91/, '')

export const withCountry = (phone: string): string => (phone.startsWith('+') ? phone : `+91${phone}`)

export const fullName = ({ firstName, lastName }: Person): string => `${firstName} ${lastName}`.trim()
