/*
 * Lets one member of a firm list, add, join, change and remove others, within the limits of his
 * role. Each Person is one membership, so the same number can stand in several records, one for
 * each firm. The methods check rights and fields first and touch a record only when nothing was
 * refused, since every refusal leaves the method at once. Switching somebody off goes through one
 * private method, which also ends his sessions in Sessions. The roles form a ladder, and a person
 * may act only on those below his own step.
 */
import { normalizeIndianMobile } from '#core/phone/indianMobile.ts'
import { refuse, textOf } from '../answers.ts'
import { PhoneCodes } from '../auth/PhoneCodes.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { fullName, People, type Person, withCountry } from './People.ts'
import { may } from './rights.ts'
import { Sessions } from './Sessions.ts'

type Fields = Record<string, unknown>

/**
 * Typed never, so it can stand behind || or ?? where a value is expected.
 */
const wrong = (field: string, why: string): never =>
  refuse(422, { error: 'Please check the details', errors: { [field]: why } })

/** Who belongs to a firm, as one of its own people may change it. */
export class Team {
  private readonly people: People
  private readonly world: World

  constructor(world: World) {
    this.people = world.get(People)
    this.world = world
  }

  seenBy(me: Person): Person[] {
    if (!may(me, 'manageTeam')) denied(me, 'manage user')
    return this.people.teamOf(me.tenantId)
  }

  /**
   * wanted comes first: a bad role or shop must be refused before takeOver switches anybody off.
   */
  create(me: Person, fields: Fields): Person {
    const wanted = this.wanted(me, fields)
    const holder = this.holderOf(wanted.phone)
    if (holder) this.takeOver(me, holder, fields)
    return this.people.add(wanted)
  }

  /** Who has this number now. */
  holderOf(phone: string): Person | undefined {
    // A removed record no longer holds its number. Among the others an active one goes first, so
    // that the answer names the account in use.
    const all = this.people.all.filter((one) => one.phone === phone && !one.isRemoved)
    return all.find(({ isActive }) => isActive) ?? all[0]
  }

  holderJson = (holder: Person) => ({
    name: fullName(holder),
    role: holder.role,
    tenant: this.people.tenant(holder.tenantId).name,
  })

  /** Only with a code that was sent to the number itself. */
  private takeOver(me: Person, holder: Person, fields: Fields): void {
    // Without a code nothing changes; the 409 tells the app which way is open, depending on
    // whether the number is already in this firm or only in another.
    if (!textOf(fields, 'transfer_otp')) {
      const isOwn = this.people.teamOf(me.tenantId).some(({ phone }) => phone === holder.phone)
      const error_code = isOwn ? 'phone_already_registered' : 'account_join_required'
      refuse(409, { error_code, message: 'Phone already registered', existing_user: this.holderJson(holder) })
    }
    if (!this.isProved(holder.phone, fields)) refuse(400, 'The code is wrong or too old')
    // Switches off every record with this number, in all firms. The new member is added only
    // afterwards and so stays active.
    for (const one of this.people.all) if (one.phone === holder.phone) this.switch(one, false)
  }

  private isProved(phone: string, fields: Fields): boolean {
    try {
      // A code that is right but was sent to another number proves nothing here.
      return this.world.get(PhoneCodes).check(fields.transfer_session_id, fields.transfer_otp) === phone
    } catch {
      return false
    }
  }

  /** Somebody with an account of his own, who has proved his number. */
  join(me: Person, fields: Fields, provedPhone: string): Person {
    if (fields.consent !== true) wrong('consent', 'Required')
    const wanted = this.wanted(me, fields)
    if (wanted.phone !== provedPhone) refuse(403, 'The proof belongs to another number')
    // Unlike create, this leaves records in other firms alone, so he belongs to both. One already
    // in this firm is brought up to date and switched on again instead of being added twice.
    const known = this.people.teamOf(me.tenantId).find((one) => one.phone === wanted.phone)
    // wanted has checked the new role only; this checks the one he has now. A manager can't turn
    // an admin into a salesman by joining him again.
    if (known) this.mayChange(me, known)
    const member = known ? Object.assign(known, wanted, { isActive: true }) : this.people.add(wanted)
    if (fields.make_default === true) this.people.openFirst(wanted.phone, me.tenantId)
    return member
  }

  change(me: Person, id: string, fields: Fields): Person {
    const member = this.member(me, id)
    // A field that wasn't sent keeps its old value, while one sent empty is read as empty and then
    // refused.
    const role = 'role' in fields ? textOf(fields, 'role') : member.role
    if (role !== member.role && !mayGive(me, role)) denied(me, 'manage user')
    if ('first_name' in fields && !textOf(fields, 'first_name')) wrong('first_name', 'Required')
    const phone = 'phone' in fields ? readPhone(fields) : member.phone
    // Without the first comparison, sending his own number back would count as taken, by himself.
    const isTaken = phone !== member.phone && this.holderOf(phone) !== undefined
    if (isTaken) refuse(409, { error_code: 'phone_already_registered', message: 'Phone already registered' })
    // The old shops are kept only with the old role. An executive with two shops who becomes a
    // salesman needs a shop_id.
    const shopIds = this.shopsFor(me, role, fields, member.role === role ? member.shopIds : [])
    if ('first_name' in fields) member.firstName = textOf(fields, 'first_name')
    if ('last_name' in fields) member.lastName = textOf(fields, 'last_name')
    Object.assign(member, { role, shopIds, phone, ...moreOf(fields) })
    if (typeof fields.is_active === 'boolean') this.switch(member, fields.is_active)
    return member
  }

  remove(me: Person, id: string): void {
    const member = this.member(me, id)
    // The ladder is asked here as well, because a role that isn't on it passes mayChange as the
    // lowest. Such a member can be changed but not removed.
    if (!may(me, 'removeMembers') || !LADDER.includes(member.role)) denied(me, 'delete user')
    this.switch(member, false)
    // The record stays in the list with this mark, and holderOf passes over it.
    member.isRemoved = true
  }

  private member(me: Person, id: string): Person {
    // Looks only in the firm of the one who asks, so an id from another firm gives the same 404 as
    // an unknown one.
    const member = this.people.teamOf(me.tenantId).find((one) => one.id === id) ?? refuse(404, 'No such user')
    this.mayChange(me, member)
    return member
  }

  private mayChange(me: Person, member: Person): void {
    if (member === me || !outranks(me, member.role)) denied(me, 'manage user')
  }

  private switch(member: Person, isActive: boolean): void {
    member.isActive = isActive
    const sessions = this.world.get(Sessions)
    // Takes effect at once for his phones. Switching him on again brings no session back.
    if (!isActive) for (const session of sessions.of(member)) sessions.end(session)
  }

  private wanted(me: Person, fields: Fields) {
    const role = textOf(fields, 'role')
    if (!mayGive(me, role)) denied(me, 'create user')
    const firstName = textOf(fields, 'first_name') || wrong('first_name', 'Required')
    const phone = readPhone(fields)
    const shopIds = this.shopsFor(me, role, fields, [])
    const { tenantId } = me
    // Active unless false was sent; a missing field means active.
    const isActive = fields.is_active !== false
    const lastName = textOf(fields, 'last_name')
    return { tenantId, phone, firstName, lastName, role, shopIds, isActive, ...moreOf(fields) }
  }

  /** One for a salesman, some for an executive, all for everybody else. */
  private shopsFor(me: Person, role: string, fields: Fields, before: string[]): string[] {
    const ids = this.world
      .get(Shops)
      .ofTenant(me.tenantId)
      .map((shop) => shop.id)
    if (role !== 'salesman' && role !== 'executive') return ids
    const field = role === 'salesman' ? 'shop_id' : 'shop_ids'
    // Makes one id or a list into a list: "a" becomes ["a"], and ["a", "b"] stays as it is. A null
    // becomes "null" and fails as an unknown shop.
    const given = field in fields ? [fields[field]].flat().map(String) : before
    if (!given.length) wrong(field, 'Required')
    if (given.some((id) => !ids.includes(id))) wrong(field, 'Not one of your shops')
    return given
  }
}

/** Whoever has a role that isn't here stands below all others. */
const LADDER = ['salesman', 'executive', 'assistant_manager', 'manager', 'admin', 'owner', 'saas_admin']

function outranks(me: Person, role: string): boolean {
  // Strictly below: a manager (3) outranks an assistant_manager (2) but not another manager. A
  // role not on the ladder is -1 and so below a salesman (0).
  return may(me, 'manageTeam') && LADDER.indexOf(role) < LADDER.indexOf(me.role)
}

/**
 * Without the first test an unknown role could be given, as its -1 is below everything.
 */
const mayGive = (me: Person, role: string) => LADDER.includes(role) && outranks(me, role)

const denied = ({ role }: Person, action: string): never =>
  refuse(403, { error: `You may not ${action}`, user_role: role, action })

const readPhone = (fields: Fields): string => mobileOf(textOf(fields, 'phone')) ?? wrong('phone', 'Not a mobile number')

/** As people have it here: one from abroad keeps its country. */
export const mobileOf = (text: string | undefined): string | undefined =>
  normalizeIndianMobile(text) ?? (/^\+(?!91)\d{8,14}$/.test(text ?? '') ? text : undefined)

/** What may be sent of somebody besides; the rest stays as it is. */
function moreOf(fields: Fields): Partial<Person> {
  const email = textOf(fields, 'email')
  const profileImage = textOf(fields, 'profile_image')
  const certificateImage = textOf(fields, 'certificate_image')
  // Empty texts are left out, so an email can be replaced but not emptied this way. A salary of 0
  // does count.
  return {
    ...(email && { email }),
    ...(profileImage && { profileImage }),
    ...(certificateImage && { certificateImage }),
    ...(typeof fields.salary === 'number' && { salary: fields.salary }),
  }
}

export const userJson = (person: Person, world: World) => {
  const { id, phone, email, role, shopIds } = person
  // A salesman's shop goes into shop_id and shop_name, an executive's shops into shop_ids. For
  // other roles these stay null and empty, though shopIds holds all shops.
  const shop = role === 'salesman' ? world.get(Shops).withId(shopIds[0]) : undefined
  return {
    id,
    username: phone,
    email,
    first_name: person.firstName,
    last_name: person.lastName,
    role,
    phone: withCountry(phone),
    is_active: person.isActive,
    salary: person.salary ?? null,
    created_at: person.createdAt.toISOString(),
    shop_id: shop?.id ?? null,
    shop_name: shop?.name ?? null,
    shop_ids: role === 'executive' ? shopIds : [],
  }
}
