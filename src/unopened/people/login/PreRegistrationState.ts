/*
 * Holds a new owner's name and email and decides where a press of the button leads. With a
 * registrationToken the phone counts as proved: the address isn't looked up, and goOn returns the
 * firm page as soon as the fields are valid. Without one, each change of the email goes through
 * Availability, whose answer feeds the error getters, and goOn requests a code only when that
 * check is neither running, failed nor negative. An undefined from goOn keeps the user on the
 * page.
 */
import { runInAction } from 'mobx'
import { Availability } from '#classic/kit/controls/Availability.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { EmailValidator } from '#core/text/EmailValidator.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { RegistrationTokenStore } from '#unopened/people/account/RegistrationTokenStore.ts'
import type { NewOwner, NextPlace } from './screens.ts'
import { whyNotSignedIn } from './whyNotSignedIn.ts'

type Known = 'free' | 'taken' | 'unknown'

const ASK_AFTER_MS = 800

/** Who opens a firm. His number is proved already, or gets a code once his address is known to be free. */
export class PreRegistrationState extends InApp {
  fullName: string
  email: string
  busy = false
  /** The button was pressed: from now on the fields say what is wrong. */
  isAsked = false
  readonly phone: string
  readonly availability: Availability<Known>
  readonly #registrationToken: string | undefined
  /**
   * Field initializers run right after super(app) returns and before the rest of the constructor,
   * so this.app has to be set by then.
   */
  readonly #auth = this.app.get(AuthProvider)
  readonly #newNumbers = this.app.get(RegistrationTokenStore)

  constructor(app: App, owner: NewOwner) {
    super(app)
    this.phone = owner.phone
    this.fullName = owner.fullName ?? ''
    this.email = owner.email ?? ''
    this.#registrationToken = owner.registrationToken
    this.availability = new Availability(app.platform.clock, ASK_AFTER_MS)
    // These two are left unobserved because their references don't change after construction.
    makeState(this, { phone: false, availability: false })
  }

  get isProved(): boolean {
    return this.#registrationToken !== undefined
  }

  /** This very number was proved on the login page a moment ago: the form there asks for the rest. */
  get hasKeptProof(): boolean {
    // Looks in the store by phone, whereas isProved goes by the token given to the constructor.
    // SalesmanLoginState puts such tokens there in its follow step.
    return this.#newNumbers.tokenOf(this.phone) !== undefined
  }

  get nameError(): string {
    // Spaces around the name don't count: " A " has length 1 and is too short, "Al" passes.
    const { length } = this.fullName.trim()
    if (length === 0) return 'Please enter your full name'
    return length < 2 ? 'Name must be at least 2 characters' : ''
  }

  get emailError(): string {
    const address = this.email.trim()
    if (!address) return 'Please enter your email'
    return EmailValidator.isValid(address) ? this.takenError : 'Please enter a valid email'
  }

  /** What is known of the address. Nobody could say isn't "taken". */
  get takenError(): string {
    const { answer } = this.availability
    if (answer === 'taken') return 'This email is already registered'
    return answer === 'unknown' ? 'Unable to verify email availability' : ''
  }

  setFullName(name: string) {
    this.fullName = name
  }

  setEmail(email: string) {
    this.email = email
    this.askForEmail()
  }

  askForEmail() {
    const address = this.email.trim()
    // A malformed address drops the former answer, so that it can't be shown beside text it wasn't
    // given for.
    if (this.isProved || !EmailValidator.isValid(address)) return this.availability.clear()
    const ask = async () => {
      const isFree = await this.#auth.checkEmailAvailable(address)
      // Without this throw, undefined would fall through the next line as 'taken'. Throwing makes
      // it a failed check, which is recorded as 'unknown'.
      if (isFree === undefined) throw new Error('Nobody could say')
      return isFree ? 'free' : 'taken'
    }
    // Spellings that differ only in case share one key, while the request sends the address as
    // typed, without outer spaces.
    this.availability.check({ key: address.toLowerCase(), ask, whenFailed: 'unknown' })
  }

  async goOn(): Promise<NextPlace | undefined> {
    // Set before the early returns, so that a press that leads nowhere still makes the fields show
    // their errors.
    this.isAsked = true
    if (this.busy || this.nameError) return undefined
    // Has to come before the emailError test: that getter is non-empty for 'unknown' too and would
    // end the press without a message or a new check.
    if (this.availability.answer === 'unknown') {
      SnackbarHelper.showError(this.takenError)
      // The next tap may find the network again.
      this.askForEmail()
      return undefined
    }
    if (this.emailError) return undefined
    const { phone } = this
    const [email, fullName] = [this.email.trim(), this.fullName.trim()]
    const registrationToken = this.#registrationToken
    if (registrationToken !== undefined) return { to: 'firm', phone, email, fullName, registrationToken }
    if (this.availability.isChecking) {
      SnackbarHelper.showWarning('Please wait while we verify your email...', 4000)
      return undefined
    }
    this.busy = true
    // A rejected call becomes undefined, so it resets busy and shows the message just like a
    // refused one.
    const sent = await this.#auth.sendOtpForRegistration(email, fullName, phone).catch(() => undefined)
    runInAction(() => {
      this.busy = false
    })
    if (sent) return { to: 'code', phone, owner: { phone, email, fullName }, ...sent }
    SnackbarHelper.showError(whyNotSignedIn(this.app, 'Failed to send OTP'))
    return undefined
  }
}
