/** Few browsers can read a code out of a message, and only when the message names this page's host. */
export async function readSmsCode(signal: AbortSignal): Promise<string | undefined> {
  if (!('OTPCredential' in globalThis)) return undefined
  const wanted = { otp: { transport: ['sms'] }, signal } as CredentialRequestOptions
  const read = await navigator.credentials.get(wanted).catch(() => null)
  return (read as { code?: string } | null)?.code
}
