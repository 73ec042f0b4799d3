import type { VerifyOtpResponse } from '#data/people/account/authRecords.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** A code that the server has sent. */
export interface SentCode {
  readonly phone: string
  readonly sessionId: string
  readonly expiresAt: Date
  /** Of a new account: the way back leads to what he has typed about himself. */
  readonly owner?: NewOwner
}

export interface NewOwner {
  readonly phone: string
  /** Proves the number. Without it a code has to come first. */
  readonly registrationToken?: string
  readonly email?: string
  readonly fullName?: string
}

/**
 * Where a page of the older sign-in leads. None goes there itself: `leadOn` does, and in the app the router, which follows
 * the session.
 */
export type NextPlace =
  | { readonly to: 'login' | 'home' | 'shopSetup' }
  | (SentCode & { readonly to: 'code' })
  | (NewOwner & { readonly to: 'owner' | 'firm' })
  | { readonly to: 'firmWithShops'; readonly phone: string }

/** Number and code on one page. */
export const salesmanLoginScreen = defineScreen<object, NextPlace>(() => import(`./SalesmanLoginScreen.tsx`))

/** A code that the server has sent, whoever asked for it. */
export const otpVerificationScreen = defineScreen<SentCode, NextPlace>(() => import(`./OtpVerificationScreen.tsx`))

/** Answers the login; without one nobody is signed in. */
export const twoFactorScreen = defineScreen<{ readonly pendingToken: string }, VerifyOtpResponse>(
  () => import(`./TwoFactorScreen.tsx`),
)

/** Who opens a firm: his name and address. */
export const preRegistrationScreen = defineScreen<NewOwner, NextPlace>(() => import(`./PreRegistrationScreen.tsx`))

/** The firm with its first shop. */
export const registrationFormScreen = defineScreen<NewOwner, NextPlace>(() => import(`./RegistrationFormScreen.tsx`))

/** The firm with all its shops. It takes the proof of the number from `RegistrationTokenStore`. */
export const firebaseRegistrationScreen = defineScreen<{ readonly phone: string }, NextPlace>(
  () => import(`./FirebaseRegistrationScreen.tsx`),
)
