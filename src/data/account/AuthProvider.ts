import { action, makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { PermissionProvider } from '#core/access/PermissionProvider.ts'
import { JsonFields, type Read } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { isSmsPath } from '#core/server/serverPaths.ts'
import { TokenTaazgi } from '#core/server/TokenTaazgi.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { expiresSoon, isTokenExpired } from '#core/session/accessToken.ts'
import type { Platform } from '#platform/Platform.ts'
import {
  DeviceLimitException,
  deviceKeys,
  readDeviceLimitError,
  readSendOtpResponse,
  readVerifyOtpResponse,
  type UserModel,
  userDisplayName,
  type VerifyOtpResponse,
} from './authRecords.ts'
import type { NewAccount, Registration } from './Registration.ts'
import type { FirebaseRegisterNatija, FirebaseRegistrationRequest } from './registrationRecords.ts'

export type SignInMethod = 'phone_otp' | 'firebase_phone' | 'two_factor' | 'firebase_register'
type Login = Pick<VerifyOtpResponse, 'token' | 'user'> & Partial<VerifyOtpResponse>
type SignInListener = (user: UserModel, method: SignInMethod) => void

/** Who is signed in, for screens to watch, and the calls that sign in. `error` tells why the last one failed. */
export class AuthProvider {
  user: UserModel | undefined = undefined
  error: string | undefined = undefined
  /** Whether the stored session has been read. */
  initialized = false
  private readonly api: ApiClient
  private readonly session: AuthService
  private readonly tokens: TokenTaazgi
  private readonly permissions: PermissionProvider
  private readonly phone: Pick<Platform, 'clock' | 'device'>
  private readonly signedIn = new Set<SignInListener>()
  /** Few people ever open an account, so the calls for it come when they do. */
  private readonly registration: () => Promise<Registration>
  private isStoring = false

  constructor(app: App) {
    this.api = app.get(ApiClient)
    this.session = app.session
    this.tokens = app.get(TokenTaazgi)
    this.permissions = app.get(PermissionProvider)
    this.phone = app.platform
    this.registration = async () => app.get((await import(`./Registration.ts`)).Registration)
    makeObservable<this, 'show'>(this, {
      user: observableRef,
      error: observable,
      initialized: observable,
      fail: action,
      show: action,
    })
    this.session.onChange(() => this.followSession())
  }

  /** Hears each new sign-in, but not one that is only restored at the start. */
  onSignedIn(listener: SignInListener): () => void {
    this.signedIn.add(listener)
    return () => void this.signedIn.delete(listener)
  }

  /** At the start. Only the server's refusal ends a session, never a lost line. */
  async restoreSession(): Promise<void> {
    try {
      const token = await this.session.getToken()
      const now = this.phone.clock.now()
      if (token && isTokenExpired(token, now)) {
        if ((await this.tokens.refresh(token)) === 'radd') await this.session.clearSession()
      } else if (token && expiresSoon(token, now)) {
        void this.tokens.refresh(token)
      }
      if (token) this.followSession()
    } finally {
      runInAction(() => {
        this.initialized = true
      })
    }
  }

  sendOtp = (mobile: string) => this.askForCode('/api/auth/send-otp', { mobile })

  sendOtpForRegistration = (email: string, firstName: string, phone: string) =>
    this.askForCode('/api/auth/send-otp-registration', { phone, email, first_name: firstName })

  /** Rejects with `DeviceLimitException` only, as does `verifyFirebaseToken`. */
  async verifyOtp(mobile: string, otp: string, sessionId?: string): Promise<VerifyOtpResponse | undefined> {
    const body = { mobile, otp, session_id: sessionId ?? null }
    return this.signIn('/api/auth/verify-otp', body, 'Invalid OTP', (answer) =>
      this.completeSignIn(answer, 'phone_otp', mobile),
    )
  }

  async verifyFirebaseToken(idToken: string): Promise<VerifyOtpResponse | undefined> {
    const body = { firebase_id_token: idToken }
    return this.signIn('/api/auth/verify-firebase-token', body, 'Verification failed', (answer) =>
      this.completeSignIn(answer, 'firebase_phone'),
    )
  }

  /** Signs this phone in and another one out. */
  async forceLoginOtp(mobile: string, otp: string, sessionId: string | undefined, sessionIdToRemove: string) {
    const body = { mobile, otp, session_id: sessionId ?? null, session_id_to_remove: sessionIdToRemove }
    return this.signIn('/api/auth/force-login-otp', body, 'Force login failed', (answer) => this.store(answer))
  }

  /** Rejects when the phone can't store the login; then nobody is signed in. */
  async completeSignIn(answer: VerifyOtpResponse, method: SignInMethod, phone = answer.user?.phone ?? '') {
    this.announce(await this.store(answer, phone), method)
  }

  /** Whether the address is free. false also when nobody answers. */
  checkEmailAvailable = async (email: string): Promise<boolean> => {
    const registration = await this.registration().catch(() => undefined)
    return registration?.checkEmailAvailable(email) ?? false
  }

  /** Opens an account and signs in; `error` tells why it failed. */
  async register(account: NewAccount): Promise<boolean> {
    this.fail(undefined)
    try {
      return await (await this.registration()).register(account)
    } catch (error) {
      this.fail(textOf(error))
      return false
    }
  }

  /** Opens an account with its shops and signs in. Never rejects. */
  async registerWithFirebase(request: FirebaseRegistrationRequest): Promise<FirebaseRegisterNatija> {
    this.fail(undefined)
    try {
      return await (await this.registration()).registerWithFirebase(request)
    } catch (error) {
      const message = textOf(error)
      this.fail(message)
      return { kism: 'aur', message, fieldErrors: {}, status: undefined, shops: [] }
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
      })
      if (answer.sessionId) this.session.saveSessionId(answer.sessionId)
      beforeShown?.()
    } finally {
      this.isStoring = false
    }
    const known = { ...user, phone: phone ?? user.phone }
    this.show(known)
    return known
  }

  private askForCode(path: string, body: object) {
    if (!isSmsPath(path)) return this.ask(path, body, 'Failed to send OTP', readSendOtpResponse)
    this.fail('SMS OTP is turned off in this app. Please use the Firebase OTP login.')
    return Promise.resolve(undefined)
  }

  private signIn(path: string, body: object, refused: string, store: (answer: VerifyOtpResponse) => Promise<unknown>) {
    const named = this.phone.device.info().then((device) => ({ ...body, ...deviceKeys(device) }))
    return this.ask(path, named, refused, async (fields) => {
      const answer = readVerifyOtpResponse(fields)
      if (answer.isLogin) await store(answer)
      return answer
    })
  }

  private async ask<T>(
    path: string,
    body: object | Promise<object>,
    refused: string,
    read: Read<T | Promise<T>>,
  ): Promise<T | undefined> {
    this.fail(undefined)
    try {
      const answer = await this.api.post(path, { body: await body, token: 'none', tenant: 'none' })
      if (answer.statusCode === 409) throw new DeviceLimitException(readDeviceLimitError(new JsonFields(answer.data)))
      if (answer.isSuccess && answer.data) return await read(new JsonFields(answer.data))
      this.fail(answer.message || refused)
    } catch (error) {
      if (error instanceof DeviceLimitException) throw error
      this.fail(textOf(error))
    }
    return undefined
  }

  /** Says why a call has failed; undefined when the next one begins. */
  fail(error: string | undefined) {
    this.error = error
  }

  private show(user: UserModel | undefined) {
    this.user = user
    this.initialized ||= Boolean(user)
    if (user) this.permissions.applyUser(user.role, user.tenantId)
    else this.permissions.clearUser()
  }

  /** Another window may have signed in or out. A sign-in of this one shows its user when all of it is stored. */
  private followSession() {
    this.show(this.isStoring ? undefined : userOf(this.session))
  }
}

const textOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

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
    tagLine: undefined,
    isActive: true,
    createdAt: undefined,
  }
}
