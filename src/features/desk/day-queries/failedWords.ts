import type { Bhasha } from '#l10n/Bhasha.ts'

/** What `LoadView` says on these screens. */
export const failedWords = ({ configText }: Bhasha) => ({
  failed: configText('dq.load_failed'),
  retry: configText('dq.retry'),
  retryTestId: 'sawaal-phir',
})
