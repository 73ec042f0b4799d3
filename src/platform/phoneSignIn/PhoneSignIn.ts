/** A code that the phone has read out of the message by itself. */
export interface ReadCode {
  readonly code: string
  readonly verificationId: string
}

/** Sends codes to phone numbers, and gives a proof of the number for a right one. Rejects with `PhoneSignInError`. */
export interface PhoneSignIn {
  /** `phone`: "+91" and ten digits. Answers the id under which the code is checked, also after a reload. */
  sendCode(phone: string): Promise<string>
  /** Answers the proof that the server takes. */
  checkCode(verificationId: string, code: string): Promise<string>
  /** A fresh proof if this very number was proved and nobody has signed out since. */
  proofOf(phone: string): Promise<string | undefined>
  signOut(): Promise<void>
  onCode(listener: (read: ReadCode) => void): () => void
}

/** `code` is the phone service's own word, such as "invalid-verification-code". */
export class PhoneSignInError extends Error {
  override readonly name = 'PhoneSignInError'
  readonly code: string

  constructor(code: string, message = code) {
    super(message)
    this.code = code
  }
}
