import { type PhoneSignIn, PhoneSignInError, type ReadCode } from './PhoneSignIn.ts'

interface TestPhoneSignIn extends PhoneSignIn {
  /** Numbers to which a code was sent. */
  readonly sent: string[]
  /** The next call is refused with this code. */
  refuse(code: string): void
  /** As if the phone had read the message. */
  read(read: ReadCode): void
}

/** The n-th code is checked under "sms-n"; "123456" is right, and proves "proof of +91…". */
export function testPhoneSignIn(): TestPhoneSignIn {
  const sent: string[] = []
  const listeners = new Set<(read: ReadCode) => void>()
  let refusal: string | undefined
  let proved: string | undefined
  const answer = () => {
    const code = refusal
    refusal = undefined
    if (code) throw new PhoneSignInError(code)
  }
  return {
    sent,
    refuse: (code) => {
      refusal = code
    },
    read: (read) => {
      for (const listener of listeners) listener(read)
    },
    sendCode: async (phone) => {
      answer()
      return `sms-${sent.push(phone)}`
    },
    checkCode: async (verificationId, code) => {
      answer()
      if (code !== '123456') throw new PhoneSignInError('invalid-verification-code')
      proved = sent[Number(verificationId.slice('sms-'.length)) - 1]
      return `proof of ${proved}`
    },
    proofOf: async (phone) => {
      if (proved !== phone) return undefined
      answer()
      return `proof of ${phone}`
    },
    signOut: async () => {
      proved = undefined
    },
    onCode: (listener) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}
