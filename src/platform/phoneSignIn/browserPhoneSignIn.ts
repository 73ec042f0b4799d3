/*
 * Chooses how codes are sent, by what the build was given, and adds reading the code out of the
 * message to whichever sender it gets. A sender is made once for each name and then shared.
 */
import type { Fetch } from '../fetch/Fetch.ts'
import { type PhoneSignIn, PhoneSignInError } from './PhoneSignIn.ts'
import { readSmsCode } from './readSmsCode.ts'

/**
 * Holds promises rather than finished senders, so calls that come while one is being made share
 * it. A later call with a known name gets the first one, whatever `fetch` and `serverUrl` it
 * passes.
 */
const made = new Map<string | undefined, Promise<PhoneSignIn>>()

/** One for each name. They know nothing of each other's users. Rejects when this build has no phone service. */
export function browserPhoneSignIn(fetch: Fetch, serverUrl: string, name?: string): Promise<PhoneSignIn> {
  const known = made.get(name)
  if (known) return known
  const making = sender(fetch, serverUrl, name).then(withReadCodes)
  made.set(name, making)
  // Perhaps only the network failed: the next one tries anew.
  making.catch(() => made.delete(name))
  return making
}

async function sender(fetch: Fetch, serverUrl: string, name?: string): Promise<Omit<PhoneSignIn, 'onCode'>> {
  // Settings for the phone service win in every mode; without them, production builds reject.
  if (__FIREBASE__) {
    const { firebasePhoneSignIn } = await import('./firebasePhoneSignIn.ts')
    return firebasePhoneSignIn(JSON.parse(__FIREBASE__), name)
  }
  if (import.meta.env.MODE !== 'production') {
    const { standInPhoneSignIn } = await import('./standInPhoneSignIn.ts')
    return standInPhoneSignIn(fetch, serverUrl)
  }
  throw new PhoneSignInError('not-set-up')
}

function withReadCodes(sender: Omit<PhoneSignIn, 'onCode'>): PhoneSignIn {
  const listeners = new Set<(read: { code: string; verificationId: string }) => void>()
  let reading: AbortController | undefined
  return {
    ...sender,
    sendCode: async (phone) => {
      const verificationId = await sender.sendCode(phone)
      // Reached only once the new code is sent: if sending fails, the reading for the earlier code
      // goes on.
      reading?.abort()
      reading = new AbortController()
      // Not awaited, so the caller has the id at once and can take a typed code meanwhile. The
      // listeners get the code with the id of this very sending.
      void readSmsCode(reading.signal).then((code) => {
        if (code) for (const listener of listeners) listener({ code, verificationId })
      })
      return verificationId
    },
    signOut: () => {
      // Stops waiting for a message before the user is signed out.
      reading?.abort()
      return sender.signOut()
    },
    onCode: (listener) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}
