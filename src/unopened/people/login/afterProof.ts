import type { DeviceLimitError, VerifyOtpResponse } from '#data/people/account/authRecords.ts'
import { open } from '#kit/stack/open.tsx'
import { deviceLimitSheet } from '#unopened/people/device-limit/screens.ts'
import { twoFactorScreen } from './screens.ts'

/** Asks for the second factor where the answer wants one. undefined: he went back, and nobody is signed in. */
export async function withSecondFactor(answer: VerifyOtpResponse): Promise<VerifyOtpResponse | undefined> {
  const { requires2fa, pendingToken } = answer
  return requires2fa && pendingToken ? open(twoFactorScreen, { pendingToken }) : answer
}

/** Asks which phone to sign out. Answers the id of its session; undefined when none. */
export function chooseSession(limit: DeviceLimitError): Promise<string | undefined> {
  return new Promise((answer) => {
    const closed = open(deviceLimitSheet, {
      error: limit,
      onCancel: (end) => end(),
      onForceLogin: (end) => {
        answer(idlestSession(limit))
        end()
      },
      onLogoutDevice: async (id, end) => {
        answer(id)
        end()
      },
    })
    void closed.then(() => answer(undefined))
  })
}

/** The phone that was used longest ago; without times the first of the list. */
export function idlestSession({ activeDevices }: DeviceLimitError): string | undefined {
  const timed = activeDevices.filter(({ lastActiveAt }) => lastActiveAt)
  const [idlest] = timed.toSorted((a, b) => a.lastActiveAt!.getTime() - b.lastActiveAt!.getTime())
  return (idlest ?? activeDevices[0])?.id
}
