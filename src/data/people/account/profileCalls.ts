import type { App } from '#core/App.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { readUser } from '#data/people/account/authRecords.ts'

const PROFILE = '/api/auth/profile'

/** What somebody may change of himself. What is left out stays as it is. */
export interface ProfileChange {
  readonly first_name?: string
  readonly last_name?: string
  readonly address?: string
}

/**
 * Nobody has told how the server takes these two. Both are guessed from its other calls about one's own account, so
 * nothing else may know their addresses.
 */
export const profileCalls = {
  save: (app: App, body: ProfileChange) =>
    app.get(ApiClient).put(PROFILE, {
      body,
      read: objectOf((answer) => ({ user: readUser(answer), address: answer.anyText('address') })),
    }),

  /** The same call for a greeting, which may wait for the network. */
  greeting: (tagLine: string) => ({ method: 'PUT', endpoint: PROFILE, body: { tag_line: tagLine } }),

  isGreeting: ({ method, endpoint, body }: { method: string; endpoint: string; body?: object | undefined }) =>
    method === 'PUT' && endpoint === PROFILE && Object.keys(body ?? {}).join() === 'tag_line',

  changePassword: (app: App, current: string, next: string) =>
    app.get(ApiClient).post('/api/auth/change-password', {
      body: { current_password: current, new_password: next },
      may401: true,
      // He is in already, whatever it says.
      read: () => true,
    }),
}
