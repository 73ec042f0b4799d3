/*
 * Holds what is typed about a team member, checks it and saves it. Without a `member` it adds
 * somebody through an `Entry`, which keeps the typed values and can find out whether an earlier
 * try got through; with one it sends the differences through `changeMember`. `save` runs both
 * ways: it checks `problem`, sends, and then keeps the picked papers. A number that somebody has
 * already ends up in `conflict`, and the caller may then call `save` again with a `Transfer`. Role
 * and shops live in `place`, which has its own rules for them.
 */
import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { KeptFiles } from '#core/files/KeptFiles.ts'
import { InApp } from '#core/InApp.ts'
import { asNumber } from '#core/json/convert.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { EmailValidator } from '#core/text/EmailValidator.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { MemberForm } from '#data/people/team/MemberForm.ts'
import { answerOf, changeMember, isMadeBy, wholeTeam } from '#data/people/team/memberSaves.ts'
import { PhoneConflictException } from '#data/people/team/PhoneConflictException.ts'
import { rolesFor, rolesToGive } from '#data/people/team/teamRules.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import { UserManagementService } from '#data/people/team/UserManagementService.ts'
import type { CreateUserRequest, UpdateUserRequest } from '#data/people/team/userRequests.ts'
import type { PickedPhoto } from '#kit/photos/pickImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { peopleTexts } from '../texts/index.ts'
import { phoneProblem, salaryText, shownPhone, usernameFor } from './userFieldRules.ts'
import { memberName } from './userLook.ts'

/** Sent with a new user, for a number that somebody has already. */
interface Transfer {
  /**
   * The code as the user typed it.
   */
  readonly transferOtp: string
  /**
   * From the answer to the request for that code; the two go out together.
   */
  readonly transferSessionId: string
}

/**
 * What `change` may set. The phone isn't in it, since `setPhone` has to derive the username as
 * well, and role and shops belong to `place`.
 */
type Typed = Pick<UserFormState, 'firstName' | 'lastName' | 'email' | 'salary' | 'isActive' | 'photo' | 'certificate'>

/** The older form for somebody in the team, new or changed. */
export class UserFormState extends InApp {
  /**
   * Missing for a new one. Which checks hold and which request goes out depends on this.
   */
  readonly member: UserItem | undefined
  firstName: string
  lastName: string
  email: string
  /** With its country. */
  phone: string
  /**
   * Kept as text, so that half a number can stand in the field; it becomes a number when the
   * request is made.
   */
  salary: string
  isActive: boolean
  photo: PickedPhoto | undefined = undefined
  certificate: PickedPhoto | undefined = undefined
  /** His role, and where he works. */
  readonly place: MemberForm
  readonly work: Work
  /**
   * The one of `entry` for a new user, so that screen and entry speak of the same save; an own one
   * for a changed member.
   */
  readonly saving: SureSave
  /** Of a new one. */
  readonly entry: Entry<CreateUserRequest> | undefined
  /**
   * The text of the problem that stopped the last try, empty if none did.
   */
  private foundWrong = ''
  /** Who has the number of the last try. */
  conflict: PhoneConflictException | undefined = undefined
  /**
   * The last one that could be derived from a phone; `newUser` sends it.
   */
  #username: string | undefined
  /**
   * Held in memory and put in at sending, so it isn't part of the request that `newUser` makes.
   */
  #transfer: Transfer | undefined
  /**
   * `app` can be used here because field initialisers run after `super(app)` has returned.
   */
  readonly #team = this.app.get(UserManagementProvider)
  readonly #service = this.app.get(UserManagementService)

  constructor(app: App, member?: UserItem) {
    super(app)
    this.member = member
    this.firstName = member?.firstName ?? ''
    this.lastName = member?.lastName ?? ''
    this.email = member?.email ?? ''
    // In the shown form, which `checkPhone` and `changes` compare with; otherwise an untouched
    // number would look changed.
    this.phone = shownPhone(member?.phone)
    this.salary = salaryText(member?.salary)
    this.isActive = member?.isActive ?? true
    const given = rolesToGive(app.get(AuthProvider).user?.role)
    // A new user starts as manager if the one at work may give that role, else with the last and
    // so highest one he may give: from ['salesman', 'executive'] that is 'executive'. Without any
    // it is empty.
    const role = member?.role ?? (given.includes('manager') ? 'manager' : (given.at(-1) ?? ''))
    // A member may have a single `shopId` and an empty list. 's1' then becomes ['s1'], and with
    // neither of the two `[[]].flat()` gives an empty list.
    const shopIds = member?.shopIds.length ? member.shopIds : [member?.shopId ?? []].flat()
    this.place = new MemberForm(app, { name: '', role, shopId: member?.shopId, shopIds })
    void app.get(ShopSelectionProvider).ensureLoaded()
    const { place } = this
    // What is kept of the form. `#bringBack` reads the same names, so a field added here has to be
    // added there. Photos are kept as paths.
    const read = () => {
      const { firstName, lastName, email, phone, salary, isActive, photo, certificate } = this
      const { role, shopId, chosenShopIds: shopIds } = place
      const papers = [photo, certificate].map((paper) => paper?.path)
      return { firstName, lastName, email, phone, salary, isActive, role, shopId, shopIds, papers }
    }
    if (!member)
      this.entry = new Entry(app, {
        form: 'user',
        typed: { read, bringBack: this.#bringBack, isWhole: () => !this.photo && !this.certificate },
        waits: true,
        day: 'none',
        // Who has the number before anything is sent. `look` needs these ids to tell a newcomer
        // from somebody who was there already.
        before: async (user) => (await this.#findAll(user))?.map(({ id }) => id),
        look: async (user, { before = [] }) => {
          // With ['a'] before and 'a' and 'b' now, 'b' is the newcomer.
          const made = (await this.#findAll(user))?.filter(({ id }) => !before.includes(id))
          // Two answers in one: undefined where the team couldn't be read, so nothing is known,
          // and false where nobody new has the number.
          if (!made?.length) return made && false
          // Somebody has come with this number: asked again, the server would call it taken.
          return made.some((one) => isMadeBy(user, one)) || made.map(this.#describe).join(', ')
        },
        // The code that moves a number here isn't kept: it counts for minutes.
        send: (user, id) => this.send({ ...user, ...this.#transfer }, id),
        request: () => this.newUser,
      })
    // A changed member has no `entry`, so he gets a `Work` over the same `read`.
    this.work = this.entry?.work ?? new Work(read)
    this.saving = this.entry?.saving ?? new SureSave(app)
    // What is marked false is set once in here and not replaced. Photos and the conflict are
    // swapped as a whole, so watching the reference is enough.
    makeState(this, {
      entry: false,
      saving: false,
      member: false,
      place: false,
      photo: observableRef,
      certificate: observableRef,
      conflict: observableRef,
    })
  }

  /** Highest first. */
  get roles(): readonly string[] {
    const own = this.app.get(AuthProvider).user?.role
    // `toReversed` makes a copy; the list from the rules stays in its order.
    return (this.member ? rolesFor(this.member, own) : rolesToGive(own)).toReversed()
  }

  /**
   * Puts kept values back into the form. An arrow in a field, since the constructor hands it to
   * `Entry` without its object.
   */
  readonly #bringBack = (typed: JsonFields) => {
    const { place } = this
    const papers = typed.texts('papers')
    // A path alone doesn't make a photo again. One stays if this form still has it and the kept
    // values name it; otherwise it is taken out.
    const ofHim = (paper: PickedPhoto | undefined) => (paper && papers.includes(paper.path) ? paper : undefined)
    this.change({
      photo: ofHim(this.photo),
      certificate: ofHim(this.certificate),
      firstName: typed.required('text', 'firstName'),
      lastName: typed.required('text', 'lastName'),
      email: typed.required('text', 'email'),
      salary: typed.required('text', 'salary'),
      isActive: typed.isTrue('isActive'),
    })
    // Through the method and not by `change`, so that the username fits the number again.
    this.setPhone(typed.required('text', 'phone'))
    place.setRole(typed.required('text', 'role'))
    place.setShop(typed.text('shopId'))
    place.setShops(typed.texts('shopIds'))
  }

  change(part: Partial<Typed>) {
    Object.assign(this, part)
  }

  /** His number was somebody else's until now. */
  hasMoved(): boolean {
    // Says that the last adding had a code with it, not that it went through: it means something
    // once `save` has answered true.
    return this.#transfer !== undefined
  }

  setPhone(phone: string) {
    this.phone = phone
    // Derived here and not in `newUser`: the time goes into it, so a getter could give another
    // name at each reading. A number that yields none leaves the former one.
    this.#username = usernameFor(phone, this.app.platform.clock.now()) ?? this.#username
  }

  /** Adds him, or changes him. */
  async save(transfer?: Transfer): Promise<boolean> {
    const { saving, member } = this
    // The conflict of the last try must not be taken for one of this try.
    this.note(undefined)
    // Locked, the save is still about what went out before, so what the fields say now neither
    // stops it nor gets checked.
    if (!saving.locked) {
      this.foundWrong = this.problem
      if (this.foundWrong) return false
    }
    const end = await (member ? changeMember(this.app, saving, member, this.changes(member)) : this.#add(transfer))
    if (end !== 'saved') return false
    // After the save, so that papers of a refused try aren't kept for good.
    await this.keepPapers()
    return true
  }

  /** Only shown: whether the number is free is decided when he is saved. */
  async checkPhone(phone: string) {
    // His own number would be reported as taken, by himself; so it is answered here without asking
    // the server.
    if (phone === shownPhone(this.member?.phone)) {
      const instead = this.t.currentPhone
      return { available: true, message: instead, instead }
    }
    return this.#service.validatePhone(phone)
  }

  async checkEmail(email: string) {
    const isValid = EmailValidator.isValid(email)
    // The same for his own email, though its form is still checked.
    if (email === this.member?.email) {
      const instead = this.t.currentEmail
      return { isValid, isAvailable: true, message: instead, instead }
    }
    const { available: isAvailable, message } = await this.#service.validateEmail(email)
    return { isValid, isAvailable, message: message || this.t.emailTaken }
  }

  /** What was wrong at the last try, so that nothing was sent, until it is right. */
  get wrong(): string {
    // Compares texts: after 'fill the names' the message goes as soon as the names are there. If
    // something else is wrong by then, that is said at the next try.
    return this.foundWrong === this.problem ? this.foundWrong : ''
  }

  private get t() {
    return this.app.get(Bhasha).of(peopleTexts)
  }

  private get problem(): string {
    // The first problem found is the one told, so the order counts: a new user is asked for the
    // phone first, a member for his names. A member may have an empty phone, which means that it
    // stays.
    const { member, phone, email, salary, place } = this
    const isNamed = Boolean(this.firstName.trim() && this.lastName.trim())
    if (!member && !phone) return this.t.phoneNeededToLogIn
    if (member && !isNamed) return this.t.fillNames
    const phoneWrong = phone && phoneProblem(this.t, phone)
    if (phoneWrong) return phoneWrong
    if (!isNamed) return this.t.fillRequired
    if (email.trim() && !EmailValidator.isValid(email)) {
      return member ? this.t.emailWrong : this.t.newEmailWrong
    }
    // Shops are checked for a new user or where the place was changed. A member whose old entry
    // lacks a shop can so still get another salary.
    const isMoved = !member || place.isMoved
    if (isMoved && place.role === 'salesman' && !place.shopId) return this.t.shopForSalesman
    if (isMoved && place.shopProblem) return place.shopProblem
    return salary.trim() && asNumber(salary) === undefined ? this.t.salaryWrong : ''
  }

  /** What both requests have. What is blank isn't sent, and so stays as it is. */
  private get common() {
    // Spreading an empty text adds no field, which is how blanks drop out. The `!` at the salary
    // leans on `problem`, which has turned away what isn't a number.
    const { place, isActive } = this
    return {
      firstName: this.firstName.trim(),
      lastName: this.lastName.trim(),
      role: place.role,
      isActive,
      ...(this.email.trim() && { email: this.email.trim() }),
      ...(this.salary.trim() && { salary: asNumber(this.salary)! }),
      ...place.ownShops,
      ...(this.certificate && { certificateImage: this.certificate.path }),
    }
  }

  private get newUser(): CreateUserRequest {
    return { ...this.common, phone: this.phone, username: this.#username ?? '' }
  }

  /** What he leaves as it was isn't sent: a colleague may have locked the member or moved him since. */
  private changes(member: UserItem): UpdateUserRequest {
    // Set apart because a list is a new object and would count as changed in `isNew`;
    // `place.isMoved` decides about it.
    const { shopIds, ...others } = this.common
    const hasOtherRole = others.role !== member.role
    // With the same names and salary and just the lock switched, `{ isActive: false }` is left.
    // The shop goes along with another role even if it is the same, so the new role doesn't arrive
    // without it.
    const isNew = ([field, value]: [string, unknown]) =>
      value !== member[field as keyof UserItem] || (hasOtherRole && field === 'shopId')
    return {
      ...Object.fromEntries(Object.entries(others).filter(isNew)),
      ...(shopIds && this.place.isMoved && { shopIds }),
      ...(this.phone && this.phone !== shownPhone(member.phone) && { phone: this.phone }),
      ...(this.photo && { profileImage: this.photo.path }),
    }
  }

  async #add(transfer: Transfer | undefined) {
    // The same goes out once more with its code: he would have to wait for another one.
    if (transfer || !this.saving.locked) this.#transfer = transfer
    const end = await this.entry?.save()
    // Not awaited: he is saved, and the list may catch up later.
    if (end === 'saved') void this.#team.loadTeam()
    return end
  }

  async #findAll(user: CreateUserRequest) {
    // undefined where the team couldn't be read, unlike an empty list; `before` and `look` pass
    // that difference on. Numbers are compared in their shown form, as the form holds them.
    return (await wholeTeam(this.app))?.filter(({ phone }) => shownPhone(phone) === user.phone)
  }

  /** For whoever has to say whether that is the one whom he has entered. */
  #describe = (one: UserItem): string => {
    // An empty list vanishes in `flat`, so without a salary there is no separator left at the end.
    const salary = one.salary ? formatExactRupees(one.salary) : []
    return [memberName(one), roleLabel(this.app.get(Bhasha), one.role), salary].flat().join(' · ')
  }

  private async send(user: CreateUserRequest, id: EntryId): Promise<ApiResponse> {
    try {
      const isDone = await this.#team.createUser(user, id)
      return answerOf(isDone, this.#team.lastCreateException)
    } catch (error) {
      // Other errors go on to the save, which has to judge whether anything arrived.
      if (!(error instanceof PhoneConflictException)) throw error
      this.note(error)
      // Turned into a plain refusal, so the save ends as refused and can be tried again;
      // `PhoneTransfer` goes by this 409.
      return new ApiResponse({ success: false, statusCode: 409, reason: 'phoneTaken' })
    }
  }

  private note(conflict: PhoneConflictException | undefined) {
    this.conflict = conflict
  }

  /** The server knows only where they lie on this phone. */
  private async keepPapers() {
    // Named after the owner of the session, so papers of different owners are kept apart.
    const keeper = `draft:staff:${this.app.session.owner}`
    const files = this.app.get(KeptFiles)
    // A failure is passed over: the member is saved by now, and an error here would make `save`
    // fail after the fact.
    for (const file of [this.photo, this.certificate]) if (file) await files.keep(file.path, keeper).catch(() => {})
  }
}
