import { InApp } from '#core/InApp.ts'
import { textOnly } from '#core/json/convert.ts'
import { JsonFields, objectOf } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { isPhoneConflict, PhoneConflictException } from './PhoneConflictException.ts'
import { readValidation, type ValidationResponse } from './phoneChecks.ts'
import { readUserItem, readUserList, type UserItem, type UserListResponse } from './UserItem.ts'
import { type CreateUserRequest, createUserBody, type UpdateUserRequest, updateUserBody } from './userRequests.ts'

const USERS = '/api/admin/users'

/** The team on the server. Writes throw an `ApiException`; its answer has no status when nobody knows whether they were done. */
export class UserManagementService extends InApp {
  private readonly server = this.app.get(ApiClient)
  private readonly session = this.app.session

  async getUsers(page = 1, pageSize = 20): Promise<UserListResponse | undefined> {
    const query = { page: String(page), page_size: String(pageSize) }
    // With its own generation it is a read of its own: one that runs already may be from before a change.
    const { generation } = this.session
    const answer = await this.server.get(USERS, { query, generation, read: objectOf(readUserList) })
    return answer.success ? answer.data : undefined
  }

  /** Throws a `PhoneConflictException` when the number has an account. */
  async createUser(user: CreateUserRequest, id: EntryId): Promise<UserItem> {
    const answer = await this.server.post(USERS, { body: withRequestId(createUserBody(user), id) })
    if (isPhoneConflict(answer)) throw new PhoneConflictException(user.phone ?? '', answer)
    return userOf(answer)
  }

  async updateUser(user: string, changes: UpdateUserRequest, id: EntryId): Promise<UserItem> {
    const body = withRequestId(updateUserBody(changes), id)
    return userOf(await this.server.put(apiPath`/api/admin/users/${user}`, { body }))
  }

  async deleteUser(id: string): Promise<true> {
    const answer = await this.server.delete(apiPath`/api/admin/users/${id}`)
    // Whoever isn't there any more was removed by a try whose answer got lost, or by somebody else.
    if (!answer.success && answer.statusCode !== 404) throw new ApiException(answer)
    return true
  }

  /** For somebody with an account of his own, who has proved his number. */
  async joinExisting(user: CreateUserRequest, idToken: string, makeDefault: boolean, id: EntryId): Promise<UserItem> {
    const proof = { firebase_id_token: idToken, consent: true, make_default: makeDefault }
    const body = withRequestId({ ...createUserBody(user), ...proof }, id)
    return userOf(await this.server.post(`${USERS}/join-existing`, { body }))
  }

  validateEmail = (email: string) => this.validate('email', email)
  /** `phone`: with its country. */
  validatePhone = (phone: string) => this.validate('phone', phone)

  /** Asks the holder of a number to hand it over. */
  async sendTransferOtp(phone: string): Promise<string | undefined> {
    const answer = await this.server.post(`${USERS}/send-transfer-otp`, { body: { phone } })
    if (!answer.success || !answer.data) throw new ApiException(answer)
    return textOnly(asObject(answer.data)?.session_id)
  }

  /** Throws when nobody can say: kept as an answer, that would stay when the line is back. */
  private async validate(what: 'email' | 'phone', value: string): Promise<ValidationResponse> {
    const path = `/api/admin/validate/${what}`
    const answer = await this.server.get(path, { query: { [what]: value }, read: objectOf(readValidation) })
    if (!answer.success || !answer.data) throw new ApiException(answer)
    return answer.data
  }
}

function userOf(answer: ApiResponse): UserItem {
  if (!answer.success) throw new ApiException(answer)
  try {
    return readUserItem(new JsonFields(answer.data))
  } catch (error) {
    // It was done, but what came back can't be shown: that is as good as no answer.
    throw new ApiException(new ApiResponse({ success: false, reason: 'unreadable', error: String(error) }))
  }
}
