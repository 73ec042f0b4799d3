/*
 * Opens accounts by two routes, and tells beforehand whether an email is still free. One route
 * answers with a plain yes or no and leaves a failure on the shared `AuthProvider`; the other
 * hands its caller a result that holds the kind of outcome, the errors by field and the shops.
 * Both go out without a token or tenant and end in `AuthProvider.store` once the server has let
 * the user in. On the Firebase route the shops are merged as part of storing, and the sign-in is
 * announced after that.
 */
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { type ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { readShop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { AuthProvider } from './AuthProvider.ts'
import { readVerifyOtpResponse } from './authRecords.ts'
import {
  type FirebaseRegisterKism,
  type FirebaseRegisterNatija,
  type FirebaseRegistrationRequest,
  firebaseRegistrationJson,
  parseDukaanGalti,
  parseRegisteredShops,
  readLoginResponse,
} from './registrationRecords.ts'

export interface NewAccount {
  readonly companyName: string
  readonly tenantName: string
  readonly firstName: string
  readonly lastName: string
  readonly email: string
  readonly phone: string
  readonly registrationToken: string
}

const OPEN = { token: 'none', tenant: 'none' } as const

/** The calls that open accounts. Screens reach them through `AuthProvider`. */
export class Registration extends InApp {
  private readonly api = this.app.get(ApiClient)
  private readonly auth = this.app.get(AuthProvider)
  private readonly shops = this.app.get(ShopSelectionProvider)

  async checkEmailAvailable(email: string): Promise<boolean | undefined> {
    // Three outcomes: true for a free email, false when the answer says anything but `true`, and
    // undefined when the question itself failed, so a lost line doesn't pass for a taken email.
    const answer = await this.api.get('/api/admin/validate/email', { ...OPEN, query: { email } })
    return answer.success ? asObject(answer.data)?.available === true : undefined
  }

  async register(account: NewAccount): Promise<boolean> {
    const body = {
      email: account.email,
      password: '',
      first_name: account.firstName,
      last_name: account.lastName,
      phone: account.phone,
      tenant_name: account.tenantName,
      company_name: account.companyName,
      registration_token: account.registrationToken,
    }
    const answer = await this.api.post('/api/auth/register', { ...OPEN, body })
    if (!answer.success || !answer.data) {
      // The caller gets a bare false; the reason is to be read from `auth.failure`.
      this.auth.failure = answer
      return false
    }
    const login = readLoginResponse(new JsonFields(answer.data))
    await this.auth.store(login)
    return true
  }

  async registerWithFirebase(request: FirebaseRegistrationRequest): Promise<FirebaseRegisterNatija> {
    const body = firebaseRegistrationJson(request)
    const answer = await this.api.post('/api/auth/register-with-firebase', { ...OPEN, body })
    return answer.success && answer.data ? this.enter(answer) : refused(answer)
  }

  /** The shops are there before anybody sees the user: whatever follows him to the home finds the first one chosen. */
  private async enter({ data }: ApiResponse): Promise<FirebaseRegisterNatija> {
    // Shared by the three ways out below. The 200 stays even where the kind is `aur`, since the
    // server did accept the registration and it was the sign-in that didn't come about.
    const result = { fieldErrors: {}, status: 200, shops: [] }
    try {
      const fields = new JsonFields(data)
      const login = readVerifyOtpResponse(fields)
      // Without both a token and a user there is nothing to store.
      if (!login.isLogin) return { ...result, kism: 'aur' }
      const shops = parseRegisteredShops(fields)
      const user = await this.auth.store(login, login.user?.phone ?? '', () =>
        this.shops.mergeShopsAndSelectFirst(shops.map((shop) => readShop(new JsonFields(shop)))),
      )
      this.auth.announce(user, 'firebase_register')
      return { ...result, kism: 'hoGaya', shops }
    } catch (error) {
      // A broken record, an unreadable shop or a failed store ends here, so the caller gets a
      // result and not a rejection.
      AppLogger.error('Whoever was registered could not be signed in', error)
      return { ...result, kism: 'aur' }
    }
  }
}

function refused(failure: ApiResponse): FirebaseRegisterNatija {
  const { statusCode: status, errors = {}, body } = failure
  // Turns the errors into text and drops the empty ones: `{ email: 'taken', phone: null, dio_type:
  // 'x' }` becomes `{ email: 'taken' }`.
  const fieldErrors = Object.entries(errors).flatMap(([field, value]) =>
    field !== 'dio_type' && `${value ?? ''}` ? [[field, `${value}`]] : [],
  )
  const shopListError = status === 422 && body ? parseDukaanGalti(new JsonFields(body)) : undefined
  return {
    kism: KINDS[status ?? 0] ?? 'aur',
    failure,
    fieldErrors: Object.fromEntries(fieldErrors),
    status,
    shops: [],
    ...(shopListError && { shopListError }),
  }
}

/**
 * A status that isn't listed, such as 500, gives `aur` in `refused`, and so does a missing one,
 * which is looked up as 0.
 */
const KINDS: Readonly<Record<number, FirebaseRegisterKism>> = {
  400: 'galatField',
  422: 'galatField',
  401: 'tokenPurana',
  410: 'tokenPurana',
  409: 'pehleSe',
}
