/*
 * Shows a status line and at most one button. 'ready' offers another check, 'unsupported' offers
 * nothing, and the rest offer to enable, though without a tap handler while the status is still
 * 'checking'.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { V2Button } from '#kit/controls/Button.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { NotificationSheetState } from './NotificationSheetState.ts'
import { notificationTexts } from './texts/index.ts'
import styles from './V2NotificationSheet.module.css'

export default observer(function V2NotificationSheet() {
  const app = useApp()
  const [state] = useState(() => new NotificationSheetState(app))
  useEffect(() => void state.check(), [state])
  // Both methods are taken off the state and called without it, so they must be bound to it, or
  // `this` would be lost inside them.
  const { status, enabling, check, enable } = state
  const t = useTexts(notificationTexts)
  return (
    <div className={shared.stack14}>
      <SheetHead title={t.title} />
      <p className={styles.status} aria-live="polite" data-testid="push-readiness-status">
        {t[status]}
      </p>
      {status === 'ready' && <V2Button outlined label={t.checkAgain} onTap={check} />}
      {status !== 'ready' && status !== 'unsupported' && (
        <V2Button
          label={t.enable}
          busy={enabling.busy}
          testId="push-enable"
          onTap={status === 'checking' ? undefined : enable}
        />
      )}
    </div>
  )
})
