/*
 * Shows the state of push notifications and the one button that fits it: check again when ready,
 * enable otherwise, none when unsupported. The status is asked for after mounting, and its arrival
 * redraws text and button.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { V2Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { NotificationSheetState } from './NotificationSheetState.ts'
import { sheetTexts } from './sheetTexts.ts'
import styles from './V2NotificationSheet.module.css'

export default observer(function V2NotificationSheet({ close }: ScreenProps<object>) {
  const app = useApp()
  // Made once for the life of the sheet. Made anew at each draw, it would fall back to 'checking'.
  const [state] = useState(() => new NotificationSheetState(app))
  // `void` drops the promise, as React expects an effect to return a cleanup or nothing.
  useEffect(() => void state.check(), [state])
  // The methods work apart from their object because the state binds them with `autoBind`.
  const { status, busy, check, enable } = state
  const t = sheetTexts(app.get(Bhasha).language)
  const common = useTexts(commonTexts)
  return (
    <div className={styles.sheet}>
      <div className={styles.head}>
        <h2 className={styles.title}>{t.title}</h2>
        <Tap className={styles.close} aria-label={common.close} onTap={() => close()}>
          <CloseIcon width={22} height={22} />
        </Tap>
      </div>
      <p className={styles.status} aria-live="polite" data-testid="push-readiness-status">
        {t[status]}
      </p>
      {status === 'ready' && <V2Button outlined label={t.checkAgain} onTap={check} />}
      {status !== 'ready' && status !== 'unsupported' && (
        <V2Button
          label={t.enable}
          busy={busy}
          testId="push-enable"
          onTap={status === 'checking' ? undefined : enable}
        />
      )}
    </div>
  )
})
