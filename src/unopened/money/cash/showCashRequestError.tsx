/*
 * Shows a refused cash request as a snack: the classifier picks the words and the name of an icon,
 * and `LOOKS` turns that name into a drawing and a tone.
 */
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ErrorMarkIcon, LockIcon, NoNetworkIcon, OfflineIcon, WalletIcon, WarningIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { classifyCashRequestError, type ErrorIcon } from './cashRequestError.ts'

/**
 * Keyed by the whole of `ErrorIcon`, so a new name without a look doesn't compile.
 */
const LOOKS: Readonly<Record<ErrorIcon, readonly [Icon: typeof LockIcon, tone: 'error' | 'warning']>> = {
  error: [ErrorMarkIcon, 'error'],
  balance: [WalletIcon, 'warning'],
  network: [NoNetworkIcon, 'error'],
  validation: [WarningIcon, 'warning'],
  unauthorized: [LockIcon, 'error'],
  server: [OfflineIcon, 'error'],
}

export function showCashRequestError(refusal: ApiResponse): void {
  const { message, hint, icon } = classifyCashRequestError(refusal)
  const [Icon, tone] = LOOKS[icon]
  snack(hint ? `${message}\n\n${hint}` : message, {
    tone,
    look: 'older',
    ms: 5000,
    icon: <Icon width={22} />,
  })
}
