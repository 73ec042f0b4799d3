/*
 * Plays through sign-ins, restarts and failures on one imitated phone to pin down whose language
 * is spoken. A test usually opens the app, makes a choice or signs in, and then applies the shop's
 * language, in the order in which the provider expects these calls. Opening again shows what was
 * really stored, as against what was only held in memory.
 */
import { expect, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import type { Language } from '#core/config/languages.ts'
import { testBoxes } from '#platform/boxes/testBoxes.ts'
import type { Preferences } from '#platform/preferences/Preferences.ts'
import { testPreferences } from '#platform/preferences/testPreferences.ts'
import { testSecrets } from '#platform/secrets/testSecrets.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { Bhasha } from './Bhasha.ts'
import { BhashaProvider } from './BhashaProvider.ts'
import { textsIn } from './LanguageTexts.ts'
import { normaliseLanguageName } from './languageName.ts'

/** One phone; `open` is the app started again on it. */
function phone(stored: Record<string, string> = {}) {
  // These stores live outside `open`, so every app started on this phone finds what the earlier
  // one left.
  const preferences = testPreferences(stored)
  const secrets = testSecrets()
  const boxes = testBoxes()
  const open = async (given: { preferences?: Preferences } = {}) => {
    const app = new App(testPlatform({ preferences, secrets, boxes, ...given }))
    const provider = app.get(BhashaProvider)
    await provider.start()
    const signIn = (userId: string) =>
      app.session.saveSession({ token: userId, userId, userName: userId, email: '', role: 'salesman' })
    return { provider, signIn, signOut: () => app.session.clearSession(), speaks: () => app.get(Bhasha).language }
  }
  return { preferences, open }
}

test('a choice before sign-in becomes the user’s own, and no other user’s', async () => {
  const { open } = phone()
  const app = await open()
  expect(app.speaks()).toBe('en')
  await app.provider.setLanguage('te', { loginSe: true })
  await app.signIn('7')
  // The choice from the login belongs to nobody yet, so it beats the shop's Hindi and is now
  // written down as that of user 7.
  await app.provider.applyUserLanguage('7', 'hi_IN')
  expect([app.speaks(), (await open()).speaks()]).toEqual(['te', 'te'])

  await app.signOut()
  await app.signIn('9')
  // The last choice is owned by 7 by now, so 9 gets his shop's Kannada, which is remembered as
  // shown to him.
  await app.provider.applyUserLanguage('9', 'kn')
  expect([app.speaks(), (await open()).speaks()]).toEqual(['kn', 'kn'])
  // What he was shown before outranks a shop language that changes later.
  await app.provider.applyUserLanguage('9', 'hi_IN')
  expect(app.speaks()).toBe('kn')

  await app.signOut()
  await app.signIn('7')
  await app.provider.applyUserLanguage('7', 'hi_IN')
  expect(app.speaks()).toBe('te')
})

test('a choice outlives a browser that dies before it has stored its preferences', async () => {
  const { open } = phone()
  const app = await open()
  await app.provider.setLanguage('kn', { loginSe: true })
  await app.signIn('7')
  await app.provider.applyUserLanguage('7', 'hi_IN')
  // Empty preferences stand for the lost ones; the choice comes back from the boxes, which both
  // starts share.
  expect((await open({ preferences: testPreferences() })).speaks()).toBe('kn')
})

test('a signed-in user who was never shown a language begins in Hindi', async () => {
  const app = await phone({ user_id: '7' }).open()
  expect(app.speaks()).toBe('hi')
  await app.signIn('7')
  // "ta" is no language of the app, and nothing was recorded as shown at the start, so Hindi
  // remains.
  await app.provider.applyUserLanguage('7', 'ta')
  expect(app.speaks()).toBe('hi')
})

test('the last of several choices is spoken and kept, also when the shop’s language comes in between', async () => {
  const { open } = phone()
  const app = await open()
  await app.signIn('7')
  // Telugu is overtaken and writes nothing. The shop's language waits until no newer choice is
  // loading, and then finds Kannada as the user's own.
  await Promise.all([
    app.provider.setLanguage('te'),
    app.provider.applyUserLanguage('7', 'hi'),
    app.provider.setLanguage('kn'),
  ])
  expect([app.speaks(), (await open()).speaks()]).toEqual(['kn', 'kn'])
})

test('a language that can’t be had changes nothing', async () => {
  const { open, preferences } = phone()
  const app = await open()
  // `textsIn` hands out one shared object per language, so the provider meets this failure too.
  // The mock must be taken off again, or later tests could not load Telugu.
  const load = vi.spyOn(textsIn('te'), 'load').mockRejectedValue(new TypeError('offline'))
  expect(await app.provider.setLanguage('te', { loginSe: true })).toBe(false)
  load.mockRestore()
  expect([app.speaks(), preferences.keys()]).toEqual(['en', []])
})

test('a choice that the phone can’t store holds until the app closes', async () => {
  const { open, preferences } = phone()
  const app = await open()
  await app.signIn('7')
  // From here on a refused value is held in memory, and reading looks there first; otherwise the
  // shop's Hindi would win.
  preferences.refuse = true
  await app.provider.setLanguage('te')
  await app.provider.applyUserLanguage('7', 'hi')
  expect(app.speaks()).toBe('te')
})

// Latin-script Hindi has to be told from plain Hindi. "constructor" is a name that ordinary
// objects inherit, so a careless lookup would find something under it.
test.each<[string | undefined, Language | undefined]>([
  ['hi_IN', 'hi'],
  ['हिन्दी', 'hi'],
  ['Hinglish', 'hinglish'],
  ['hi_Latn', 'hinglish'],
  ['te-IN', 'te'],
  ['ಕನ್ನಡ', 'kn'],
  ['English', 'en'],
  ['ta', undefined],
  ['constructor', undefined],
  ['', undefined],
  [undefined, undefined],
])('a shop’s language "%s" is %s', (name, language) => {
  expect(normaliseLanguageName(name)).toBe(language)
})
