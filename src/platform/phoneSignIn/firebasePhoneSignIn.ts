import { FirebaseError, type FirebaseOptions, getApps, initializeApp } from '@firebase/app'
import {
  initializeAuth,
  inMemoryPersistence,
  PhoneAuthProvider,
  RecaptchaVerifier,
  signInWithCredential,
} from '@firebase/auth'
import { type PhoneSignIn, PhoneSignInError } from './PhoneSignIn.ts'

/** Codes from the phone service itself. Its user lives in memory only: no proof outlives a reload. */
export function firebasePhoneSignIn(settings: FirebaseOptions, name?: string): Omit<PhoneSignIn, 'onCode'> {
  const app = getApps().find((known) => known.name === name) ?? initializeApp(settings, name)
  const auth = initializeAuth(app, { persistence: inMemoryPersistence })

  async function sendCode(phone: string): Promise<string> {
    // A check that has served or failed is worth nothing the next time, so each code gets its own.
    const place = document.body.appendChild(document.createElement('div'))
    const robotCheck = new RecaptchaVerifier(auth, place, { size: 'invisible' })
    try {
      return await new PhoneAuthProvider(auth).verifyPhoneNumber(phone, robotCheck)
    } finally {
      robotCheck.clear()
      place.remove()
    }
  }

  async function checkCode(verificationId: string, code: string): Promise<string> {
    const { user } = await signInWithCredential(auth, PhoneAuthProvider.credential(verificationId, code))
    return user.getIdToken()
  }

  async function proofOf(phone: string): Promise<string | undefined> {
    const user = auth.currentUser
    if (user?.phoneNumber !== phone) return undefined
    const { token, claims } = await user.getIdTokenResult(true)
    const isStillHis = auth.currentUser?.uid === user.uid && auth.currentUser.phoneNumber === phone
    return isStillHis && claims.phone_number === phone && claims.sub === user.uid ? token : undefined
  }

  return {
    sendCode: (phone) => named(sendCode(phone)),
    checkCode: (verificationId, code) => named(checkCode(verificationId, code)),
    proofOf: (phone) => named(proofOf(phone)),
    signOut: () => named(auth.signOut()),
  }
}

async function named<T>(call: Promise<T>): Promise<T> {
  try {
    return await call
  } catch (error) {
    // The robot check tells a lost line as a fault of its own.
    if (!navigator.onLine) throw new PhoneSignInError('network-request-failed', String(error))
    const code = error instanceof FirebaseError ? error.code.replace(/^auth\//, '') : 'unknown'
    throw new PhoneSignInError(code, error instanceof Error ? error.message : String(error))
  }
}
