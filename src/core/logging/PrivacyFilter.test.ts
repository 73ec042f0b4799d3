/*
 * Pins down what the privacy filter hides and, just as much, what it leaves readable. The same
 * secrets are passed through maps, JSON texts, plain messages and addresses, since each form is
 * cleaned in its own way. Harmless neighbours such as ids, prices and page numbers stand beside
 * them, so a filter that hides too much fails here too.
 */
import { expect, test } from 'vitest'
import { PrivacyFilter } from './PrivacyFilter.ts'

/**
 * Taken off their object and called bare, so none of them may rely on `this`.
 */
const { redact, sanitizeMap, sanitizeUrl, sanitizeMessage } = PrivacyFilter

/**
 * The values differ on purpose: quotes inside a text would end a careless match too early, and
 * numbers stand in JSON without quotes.
 */
const SECRETS = {
  password: 'rum42',
  current_password: 'rum42',
  newPassword: 'say "rum42" twice',
  registration_token: 'rum42',
  transfer_otp: 'rum42',
  room_token: 'rum42',
  otp: 424242,
  upi_pin: 4242,
  api_key: 'rum42',
  cvv: 424,
}

test.each(Object.entries(SECRETS))('%s is hidden in maps, lists, texts and addresses', (key, value) => {
  const sent = { id: 7, [key]: value }
  expect(sanitizeMap({ list: [sent] })).toEqual({ list: [{ id: 7, [key]: '[REDACTED]' }] })
  // In a text the whole pair goes, key included, so the result is no longer valid JSON; a map
  // keeps its key and loses only the value.
  expect(redact(JSON.stringify(sent))).toBe('{"id":7,[REDACTED]}')
  expect(sanitizeMap({ body: JSON.stringify(sent) })).toEqual({ body: '{"id":7,[REDACTED]}' })
  if (key !== 'cvv') expect(redact(`failed: ${key}=${encodeURIComponent(value)}`)).toBe(`failed: ${key}=[REDACTED]`)
  expect(sanitizeUrl(`/api/x?id=7&${key}=${encodeURIComponent(value)}&n=1`)).toBe(`/api/x?id=7&${key}=[REDACTED]&n=1`)
})

test('a code that lets somebody in is hidden, one that names an error isn’t', () => {
  // The name `code` alone doesn't decide: beside a pending token or a verification id its value is
  // hidden.
  const second = { pending_token: 'x', code: 'ab12' }
  expect(sanitizeMap(second)).toEqual({ pending_token: '[REDACTED]', code: '[REDACTED]' })
  expect(redact(JSON.stringify(second))).not.toContain('ab12')
  expect(sanitizeUrl('/second?code=ab12&pending_token=x')).toBe('/second?code=[REDACTED]&pending_token=[REDACTED]')
  const check = { verification_id: 'v', code: '482913' }
  expect(sanitizeMap(check)).toEqual({ verification_id: '[REDACTED]', code: '[REDACTED]' })
  expect(redact(`${JSON.stringify(check)} ?code=482913, your code is 482913, otp: 4711`)).not.toMatch(/482913|4711/)
  // Alone, a word or a short number under `code` stays, as support needs it to know the error.
  for (const error of [{ code: 'SHOP_CLOSED' }, { code: 1006 }]) {
    expect(sanitizeMap(error)).toEqual(error)
    expect(redact(JSON.stringify(error))).toBe(JSON.stringify(error))
  }
})

test.each([
  ['{"token":"abc","phone" : "9876543210"}', '{[REDACTED],"phone" : "[REDACTED]"}'],
  ['{"phone":9876543210}', '{"phone":"[REDACTED]"}'],
  ['Authorization: Bearer ab.c-d', 'Authorization: [REDACTED]'],
  ['card 4111 1111 1111 1111, tax ABCDE1234F, id 123412341234', 'card [REDACTED], tax [REDACTED], id [REDACTED]'],
  ['{"password":"cut off in the mid', '{[REDACTED]'],
  ['12 bottles for 4500, slip 2024-05-01', '12 bottles for 4500, slip 2024-05-01'],
  ['', ''],
])('%s is written as %s', (text, safe) => {
  expect(redact(text)).toBe(safe)
})

test('people are masked in messages and addresses, so that one can still be told from another', () => {
  // The last four digits stay and each one before them becomes a star: six for ten digits, nine
  // for thirteen.
  expect(sanitizeMessage('call 9876543210 or +9198765432101')).toBe('call ******3210 or +*********2101')
  // A name of seven letters keeps two at each end, while one of two would be shown whole that way
  // and is starred completely.
  expect(sanitizeMessage('ab@shop.in, ramesh1@shop.in')).toBe('****@shop.in, ra***h1@shop.in')
  expect(sanitizeUrl('/validate/phone?phone=9876543210')).toBe('/validate/phone?phone=******3210')
  expect(sanitizeUrl('/validate/email?email=ramesh1%40shop.in')).toBe('/validate/email?email=ra***h1@shop.in')
  expect(sanitizeUrl('/people?first_name=Ramesh&page=2')).toBe('/people?first_name=[REDACTED]&page=2')
})

test('a photo in a body doesn’t hold the phone up', () => {
  // 140,000 letters and digits without a break: a pattern that starts over at each character would
  // run into the time limit of the test.
  const photo = 'x1'.repeat(70_000)
  expect(sanitizeMessage(photo)).toBe(photo)
  expect(sanitizeUrl(photo)).toBe(photo)
})

test('headers lose their credentials, long bodies their end', () => {
  const headers = { 'X-Session-Id': 's', Cookie: 'c', Accept: 'json' }
  expect(PrivacyFilter.sanitizeHeaders(headers)).toEqual({
    'X-Session-Id': '[REDACTED]',
    Cookie: '[REDACTED]',
    Accept: 'json',
  })
  // One character over the limit of 2000, so the cut falls right behind the last x and the note
  // counts the single y.
  expect(PrivacyFilter.sanitizeBody(`${'x'.repeat(2000)}y`)).toBe(`${'x'.repeat(2000)}... [TRUNCATED 1 chars]`)
})
