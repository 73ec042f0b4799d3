import type { App } from '#core/App.ts'
import { textOnly } from '#core/json/convert.ts'
import { isJsonObject, JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { type ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { isPhoneConflict, PhoneConflictException } from './PhoneConflictException.ts'
import { notValidated, readValidation, SmsBandHai, type ValidationResponse } from './phoneChecks.ts'
import { readUserItem, readUserList, type UserItem, type UserListResponse } from './UserItem.ts'
import { type CreateUserRequest, createUserBody, type UpdateUserRequest, updateUserBody } from './userRequests.ts'

const USERS = '/api/admin/users'

/** The team on the server. Writes throw an `ApiException`, which has no status when nobody knows whether they were done. */
export class UserManagementService {
  private readonly server: ApiClient
  private readonly session: AuthService

  constructor(app: App) {
    this.server = app.get(ApiClient)
    this.session = app.session
  }

  async getUsers(page = 1, pageSize = 20): Promise<UserListResponse | undefined> {
    const query = { page: String(page), page_size: String(pageSize) }
    // With its own generation it is a read of its own: one that runs already may be from before a change.
    const { generation } = this.session
    const answer = await this.server.get(USERS, { query, generation, read: objectOf(readUserList) })
    return answer.isSuccess ? answer.data : undefined
  }

  /** Throws a `PhoneConflictException` when the number has an account. */
  async createUser(user: CreateUserRequest): Promise<UserItem> {
    const answer = await this.server.post(USERS, { body: withRequestId(createUserBody(user)) })
    if (isPhoneConflict(answer.statusCode, errorCodeOf(answer))) {
      const { name, role, tenant } = asObject(asObject(answer.data)?.existing_user) ?? {}
      const existing = { name: textOnly(name), role: textOnly(role), tenant: textOnly(tenant) }
      throw new PhoneConflictException(answer.message || 'Phone already registered', user.phone ?? '', existing)
    }
    return userOf(answer, 'Failed to create user')
  }

  async updateUser(id: string, changes: UpdateUserRequest): Promise<UserItem> {
    const answer = await this.server.put(apiPath`/api/admin/users/${id}`, { body: updateUserBody(changes) })
    return userOf(answer, 'Failed to update user')
  }

  async deleteUser(id: string): Promise<true> {
    const answer = await this.server.delete(apiPath`/api/admin/users/${id}`)
    // Whoever isn't there any more was removed by a try whose answer got lost, or by somebody else.
    if (!answer.isSuccess && answer.statusCode !== 404) throw failure(answer, 'Failed to delete user')
    return true
  }

  /** For somebody with an account of his own, who has proved his number. */
  async joinExisting(user: CreateUserRequest, firebaseIdToken: string, makeDefault: boolean): Promise<UserItem> {
    const proof = { firebase_id_token: firebaseIdToken, consent: true, make_default: makeDefault }
    const body = withRequestId({ ...createUserBody(user), ...proof })
    const answer = await this.server.post(`${USERS}/join-existing`, { body })
    return userOf(answer, 'Could not add staff')
  }

  validateEmail = (email: string) => this.validate('email', email, 'Failed to validate email address')
  /** `phone`: with its country. */
  validatePhone = (phone: string) => this.validate('phone', phone, 'Failed to validate phone number')

  /** Asks the holder of a number to hand it over. Throws `SmsBandHai` when the server sends no codes. */
  async sendTransferOtp(phone: string): Promise<string | undefined> {
    const answer = await this.server.post(`${USERS}/send-transfer-otp`, { body: { phone } })
    if (answer.isSuccess && answer.data) return textOnly(asObject(answer.data)?.session_id)
    if (answer.isBackendSmsOff) throw new SmsBandHai(answer.message)
    throw failure(answer, 'Failed to send OTP')
  }

  private async validate(what: 'email' | 'phone', value: string, failed: string): Promise<ValidationResponse> {
    const path = `/api/admin/validate/${what}`
    const answer = await this.server.get(path, { query: { [what]: value }, read: objectOf(readValidation) })
    if (answer.isSuccess && answer.data) return answer.data
    // Whoever asks says so, and asks again: kept as the answer, it would stay when the line is back.
    if (answer.statusCode === undefined) throw new ApiException('Network error - please try again')
    return notValidated(failed)
  }
}

function userOf(answer: ApiResponse, failed: string): UserItem {
  if (!answer.isSuccess || !answer.data) throw failure(answer, failed)
  try {
    return readUserItem(new JsonFields(answer.data))
  } catch {
    // It was done, but what came back can't be shown: that is as good as no answer.
    throw new ApiException(failed)
  }
}

/** What a response tells beside the fields that are wrong. */
const NO_FIELDS = ['dio_type', 'server_body', 'permission_denied', 'required_role', 'user_role', 'action', 'raw_error']

function failure(answer: ApiResponse, failed: string): ApiException {
  const fields = Object.entries(answer.errors ?? {}).filter(([key]) => !NO_FIELDS.includes(key))
  const errors = Object.fromEntries(fields.map(([key, value]) => [key, String(value)]))
  const { statusCode, mayHaveArrived } = answer
  return new ApiException(answer.message || failed, statusCode, {
    errors,
    code: errorCodeOf(answer),
    mayHaveArrived,
    answer,
  })
}

/** A refusal for a conflict comes as data. */
function errorCodeOf({ body, errors, data }: ApiResponse): string | undefined {
  const places = [body, errors?.server_body, data].filter(isJsonObject)
  return places.map(({ error_code, code }) => textOnly(error_code) ?? textOnly(code)).find(Boolean)
}
