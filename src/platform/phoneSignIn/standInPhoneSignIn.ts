/*
 * Sends and checks sign-in codes by posting JSON to the server's /standin/phone paths. Sending
 * notes which phone a verification id belongs to; checking looks that phone up and keeps the last
 * proof with it, until it is replaced or the user signs out.
 */
import type { Fetch } from '../fetch/Fetch.ts'
import { type PhoneSignIn, PhoneSignInError } from './PhoneSignIn.ts'

/** Codes from the local stand-in for the server. Nothing of it is in a release. */
export function standInPhoneSignIn(fetch: Fetch, serverUrl: string): Omit<PhoneSignIn, 'onCode'> {
  let proved: { phone: string; proof: string } | undefined
  const sentTo = new Map<string, string>()

  async function ask(path: string, body: object, key: string): Promise<string> {
    const request = new Request(`${serverUrl}/standin/phone/${path}`, { method: 'POST', body: JSON.stringify(body) })
    const answer = await fetch(request).catch(() => {
      throw new PhoneSignInError('network-request-failed')
    })
    // A body that isn't JSON counts as {}, so the next line refuses it with "unknown".
    const json = await answer.json().catch(() => ({}))
    if (!answer.ok || !json[key]) throw new PhoneSignInError(json.code ?? 'unknown')
    return json[key]
  }

  return {
    sendCode: async (phone) => {
      const id = await ask('send', { phone }, 'verification_id')
      sentTo.set(id, phone)
      return id
    },
    checkCode: async (verificationId, code) => {
      const proof = await ask('check', { verification_id: verificationId, code }, 'id_token')
      const phone = sentTo.get(verificationId)
      // An id that wasn't sent from here has no phone: its proof is returned, but proofOf won't
      // know it.
      if (phone) proved = { phone, proof }
      return proof
    },
    proofOf: async (phone) => (proved?.phone === phone ? proved.proof : undefined),
    signOut: async () => {
      proved = undefined
    },
  }
}
