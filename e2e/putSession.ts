import { App } from '#core/App.ts'
import { PuraniAppSafai } from '#core/session/PuraniAppSafai.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { browserPlatform } from '#platform/browserPlatform.ts'

declare global {
  /** Known on the page once the phone has run this file there. */
  var putSession: (number: string) => Promise<void>
}

/** Runs in the phone's page: what the way in leaves on the phone, by the app's own classes and without its screens. */
globalThis.putSession = async (number) => {
  const app = new App(browserPlatform())
  // A phone that doesn't know whose data it holds wipes it at its start.
  await app.get(PuraniAppSafai).cleanUp()
  // Whoever walks on past the choice of a language has chosen the one that is spoken.
  const { preferences } = app.platform
  preferences.setString('language', preferences.getString('language', 'en'))
  preferences.setString('language_owner', 'login')
  const phoneService = await app.platform.phoneSignIn()
  const sent = await phoneService.sendCode(`+91${number}`)
  const { code } = await (await fetch(`/standin/code?phone=${number}`)).json()
  const auth = app.get(AuthProvider)
  const answer = await auth.verifyFirebaseToken(await phoneService.checkCode(sent, code))
  await phoneService.signOut()
  if (!answer?.isLogin)
    throw new Error(`${number} can't sign in: ${JSON.stringify(auth.failure) ?? 'it has no account'}`)
}
