import { action, makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { may, type Permission } from '#core/access/permissions.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { ApiException } from '#core/server/ApiException.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { SessionTaazgi } from '#core/server/TokenTaazgi.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { expiresSoon, isTokenExpired } from '#core/session/accessToken.ts'
import type { UserModel, VerifyOtpResponse } from './authRecords.ts'
import { DeviceLimitException } from './DeviceLimitException.ts'
import type { NewAccount, Registration } from './Registration.ts'
import type { FirebaseRegisterNatija, FirebaseRegistrationRequest } from './registrationRecords.ts'
import type { SignInCalls } from './SignInCalls.ts'
import { userDisplayName } from './userDisplayName.ts'

type SignInMethod = 'phone_otp' | 'firebase_phone' | 'two_factor' | 'firebase_register'
type Login = Pick<VerifyOtpResponse, 'token' | 'user'> & Partial<VerifyOtpResponse>
type SignInListener = (user: UserModel, method: SignInMethod) => void

/** Who is signed in, for screens to watch, and the calls that sign in. `failure` tells why the last one failed. */
export class AuthProvider extends InApp {
  user: UserModel | undefined = undefined
  /** Without a `reason` and a status the phone itself has failed. */
  failure: Partial<ApiResponse> | undefined = undefined
  /** Whether the stored session has been read. */
  initialized = false
  private readonly session = this.app.session
  private readonly clock = this.app.platform.clock
  private readonly signedIn = new Set<SignInListener>()
  // Most starts find somebody signed in, or nobody who is in a hurry: what talks to the server comes when it is needed.
  private readonly calls: () => Promise<SignInCalls>
  private readonly registration: () => Promise<Registration>
  private readonly refresh: (token: string) => Promise<SessionTaazgi>
  private isStoring = false

  constructor(app: App) {
    super(app)
    this.calls = async () => app.get((await import(`./SignInCalls.ts`)).SignInCalls)
    this.refresh = async (token) => app.get((await import('#core/server/TokenTaazgi.ts')).TokenTaazgi).refresh(token)
    this.registration = async () => app.get((await import(`./Registration.ts`)).Registration)
    makeObservable<this, 'show'>(this, {
      user: observableRef,
      initialized: observable,
      show: action,
    })
    this.session.onChange(() => this.followSession())
  }

  /** For a view, which is drawn anew when the answer is another one. */
  may = (action: Permission): boolean => may(this.user?.role, action)

  /** Hears each new sign-in, but not one that is only restored at the start. */
  onSignedIn(listener: SignInListener): () => void {
    this.signedIn.add(listener)
    return () => void this.signedIn.delete(listener)
  }

  /** At the start. Only the server's refusal ends a session, never a lost line. */
  async restoreSession(): Promise<void> {
    try {
      const token = await this.session.getToken()
      const now = this.clock.now()
      if (token && isTokenExpired(token, now)) {
        if ((await this.refresh(token).catch(() => 'atka')) === 'radd') await this.session.clearSession()
      } else if (token && expiresSoon(token, now)) {
        this.refresh(token).catch(() => {})
      }
      if (token) this.followSession()
    } finally {
      runInAction(() => {
        this.initialized = true
      })
    }
  }

  /** Fetches what signing in needs, so that the user doesn't wait for it later. */
  prepare() {
    this.calls().catch(() => {})
  }

  sendOtp = (mobile: string) => this.call((calls) => calls.sendOtp(mobile))

  sendOtpForRegistration = (email: string, firstName: string, phone: string) =>
    this.call((calls) => calls.sendOtpForRegistration(email, firstName, phone))

  /** Rejects with `DeviceLimitException` only, as does `verifyFirebaseToken`. */
  verifyOtp = (mobile: string, otp: string, sessionId?: string) =>
    this.call((calls) => calls.verifyOtp(mobile, otp, sessionId))

  verifyFirebaseToken = (idToken: string) => this.call((calls) => calls.verifyFirebaseToken(idToken))

  /** Signs this phone in and another one out. */
  forceLoginOtp = (mobile: string, otp: string, sessionId: string | undefined, sessionIdToRemove: string) =>
    this.call((calls) => calls.forceLoginOtp(mobile, otp, sessionId, sessionIdToRemove))

  /** Rejects when the phone can't store the login; then nobody is signed in. */
  async completeSignIn(answer: VerifyOtpResponse, method: SignInMethod, phone = answer.user?.phone ?? '') {
    this.announce(await this.store(answer, phone), method)
  }

  /** Whether the address is free; undefined when nobody could say. */
  checkEmailAvailable = async (email: string): Promise<boolean | undefined> => {
    const registration = await this.registration().catch(() => undefined)
    return registration?.checkEmailAvailable(email)
  }

  /** Opens an account and signs in; `failure` tells why it failed. */
  async register(account: NewAccount): Promise<boolean> {
    this.failure = undefined
    try {
      return await (await this.registration()).register(account)
    } catch (error) {
      this.failure = failureIn(error)
      return false
    }
  }

  /** Opens an account with its shops and signs in. Never rejects. */
  async registerWithFirebase(request: FirebaseRegistrationRequest): Promise<FirebaseRegisterNatija> {
    try {
      return await (await this.registration()).registerWithFirebase(request)
    } catch {
      return { kism: 'aur', fieldErrors: {}, status: undefined, shops: [] }
    }
  }

  /** What hears of a sign-in can't undo it. */
  announce(user: UserModel, method: SignInMethod) {
    for (const listener of this.signedIn) {
      try {
        listener(user, method)
      } catch (error) {
        AppLogger.error('A listener to sign-ins has failed', error)
      }
    }
  }

  /** For the calls that sign in. `beforeShown` runs when the session is stored, and no screen knows of its user yet. */
  async store({ token, user, ...answer }: Login, phone?: string, beforeShown?: () => void): Promise<UserModel> {
    if (token === undefined || !user) throw new Error('This answer signs nobody in')
    this.isStoring = true
    try {
      await this.session.saveSession({
        token,
        refreshToken: answer.refreshToken,
        userId: user.id,
        tenantId: user.tenantId,
        userName: userDisplayName(user),
        email: user.email,
        role: user.role,
        phone,
        tagLine: user.tagLine,
      })
      if (answer.sessionId) await this.session.saveSessionId(answer.sessionId)
      beforeShown?.()
    } finally {
      this.isStoring = false
    }
    // another window may have signed out again meanwhile
    if (this.session.getUserId() !== user.id) throw new Error('This sign-in has ended already')
    const known = { ...user, phone: phone ?? user.phone }
    this.show(known)
    return known
  }

  /** `failure` tells why it failed. Rejects with `DeviceLimitException` only. */
  async call<T>(run: (calls: SignInCalls) => Promise<T>): Promise<T | undefined> {
    this.failure = undefined
    try {
      const calls = await this.calls().catch(() => undefined)
      if (calls) return await run(calls)
      this.failure = { reason: 'notSent' }
    } catch (error) {
      if (error instanceof DeviceLimitException) throw error
      this.failure = failureIn(error)
    }
    return undefined
  }

  private show(user: UserModel | undefined) {
    this.user = user
    this.initialized ||= Boolean(user)
  }

  /** Another window may have signed in or out. A sign-in of this one shows its user when all of it is stored. */
  private followSession() {
    this.show(this.isStoring ? undefined : userOf(this.session))
  }
}

const failureIn = (error: unknown): Partial<ApiResponse> =>
  (error as Partial<ApiException>).answer ?? { error: String(error) }

/** What the phone keeps of the user. An empty e-mail or name is none that is missing. */
function userOf(session: AuthService): UserModel | undefined {
  const [id, name, email, role] = [
    session.getUserId(),
    session.getUserName(),
    session.getUserEmail(),
    session.getUserRole(),
  ]
  if (id === undefined || name === undefined || email === undefined || role === undefined) return undefined
  const [firstName = '', ...lastNames] = name.split(' ')
  return {
    id,
    username: email.split('@')[0]!,
    email,
    firstName,
    lastName: lastNames.join(' '),
    role,
    phone: session.getUserPhone(),
    tenantId: session.getTenantId(),
    tenantName: undefined,
    profileImage: undefined,
    tagLine: session.getTagLine(),
    isActive: true,
    createdAt: undefined,
  }
}
