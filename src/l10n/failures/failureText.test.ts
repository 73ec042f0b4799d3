/*
 * Sends the same answers through three kinds of call, ApiClient, serviceCall and submitPhotoJob,
 * and checks what failureText tells the reader. `said` must hold only words of the server fit for
 * a reader; everything else has to come from the app's texts, in the chosen language. One `bhasha`
 * is shared by the tests, so each sets the language it relies on.
 */
import { expect, test, vi } from 'vitest'
import { languages } from '#core/config/languages.ts'
import { submitPhotoJob } from '#core/jobs/submitPhotoJob.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { testApp } from '#core/testApp.ts'
import { Bhasha } from '../Bhasha.ts'
import { failureText } from './failureText.ts'

/**
 * Refuses whatever body it gets, so that even a 200 ends as an answer that can't be read.
 */
const read = () => {
  throw new Error('id is missing')
}

/** What each kind of call makes of an answer; without one the line is lost. */
async function failures(status?: number, body: unknown = {}): Promise<ApiResponse[]> {
  // Without a status the promise rejects with a TypeError, as fetch does when the network fails.
  const fetch = async () =>
    status ? Response.json(body, { status }) : Promise.reject(new TypeError('Failed to fetch'))
  const { app } = testApp({ fetch })
  // Waiting ends at once, so the photo job can't slow the test down.
  const clock = { ...app.platform.clock, wait: async () => {} }
  const someone = { token: 't', userId: 'u', userName: '', email: '', role: 'salesman', tenantId: 'firm' }
  // The requests need a session: a token is sent if one is known.
  await app.session.saveSession(someone)
  const request = { method: 'PUT', path: '/api/x', token: 'ifKnown' } as const
  const server = app.get(ServerTransport)
  return [
    await app.get(ApiClient).put('/api/x', { read }),
    await serviceCall(server, request, { read }),
    await submitPhotoJob(server, { path: '/api/x', fields: [], files: [], clock }),
  ]
}

const bhasha = new Bhasha()

// Each row holds the case, the words expected in `said`, the status and the body. Most rows expect
// undefined, also where the server did send words, such as the SQL error.
test.each<[string, (string | undefined)?, number?, unknown?]>([
  ['a lost line'],
  ['a refusal without words', undefined, 400],
  ['words for developers', undefined, 500, { error: 'pq: SQL state 42' }],
  ['a server that is busy', undefined, 429],
  [
    'a role that is too low',
    undefined,
    403,
    { error: 'Permission denied', required_role: 'owner', user_role: 'salesman' },
  ],
  ['a login that has ended', undefined, 401, { error: 'invalid token' }],
  ['an answer that can’t be read', undefined, 200, { id: 1 }],
  ['a number that is taken', undefined, 409, { message: 'Phone number already registered' }],
  ['the server’s own words', 'Stock is short by 3', 422, { error: 'Stock is short by 3' }],
])('%s is told in the reader’s language, by every call', async (_case, said, status, body) => {
  // Keeps expected errors out of the test's output.
  vi.spyOn(console, 'error').mockReturnValue()
  for (const failure of await failures(status, body)) {
    // What isn't the server's own would reach every reader in English.
    expect(failure.said).toBe(said)
    const told = []
    for (const language of languages) {
      await bhasha.change(language)
      told.push(failureText(bhasha, failure))
    }
    // The server's own words are the same for every reader, so one text remains. Otherwise each
    // language must give a different one; a translation left equal to another language's fails
    // here.
    expect(new Set(told).size).toBe(said ? 1 : languages.length)
  }
})

test('whatever the server answers without a word, no call has one to say', async () => {
  for (const status of [400, 401, 403, 404, 408, 409, 413, 418, 422, 429, 500, 501, 502, 503, 504]) {
    // Response.json encodes the page as a JSON string, so the body is no object with fields to
    // read.
    const [inPages, inBodies] = [await failures(status, '<html>Nothing</html>'), await failures(status, { error: '' })]
    // Three calls times two bodies make six answers.
    expect([...inPages, ...inBodies].map(({ said }) => said)).toEqual(Array(6).fill(undefined))
  }
})

test('a page says what has failed only when nobody knows why', async () => {
  await bhasha.change('en')
  // A bare 400 has a vague reason, so the page's own sentence wins. A lost line has a clear one
  // and is told in spite of it.
  const [unclear] = await failures(400)
  const [lost] = await failures()
  expect(failureText(bhasha, unclear, 'Not closed')).toBe('Not closed')
  expect(failureText(bhasha, undefined, 'Not closed')).toBe('Not closed')
  expect(failureText(bhasha, lost, 'Not closed')).toMatch(/^Could not connect/)
  // "delete user" picks the sentence, and the role's code is turned into its name.
  const [denied] = await failures(403, { error: 'Cannot delete user', required_role: 'assistant_manager' })
  expect(failureText(bhasha, denied)).toBe(
    'You cannot delete Assistant Managers. Only administrators can delete users.',
  )
})

test('a role that is needed is named, however the server writes it', async () => {
  await bhasha.change('en')
  // The needed role comes as a display name here, not as a code like "assistant_manager".
  const body = { error: 'No', required_role: 'Assistant Manager', user_role: 'salesman' }
  const [failure] = await failures(403, body)
  expect(failureText(bhasha, failure)).toContain('Assistant Manager')
})
