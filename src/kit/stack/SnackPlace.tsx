/*
 * Draws the notice that `snacks` holds as shown, with its icon, text and buttons, inside a polite
 * live region that stays when there is none. As an observer it draws again when `shown` changes,
 * and the id as key gives each notice an element of its own.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { CloseIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import CheckCircle from '~icons/ic/baseline-check-circle'
import ErrorOutline from '~icons/ic/baseline-error-outline'
import Info from '~icons/ic/baseline-info'
import Warning from '~icons/ic/baseline-warning'
import styles from './SnackPlace.module.css'
import { snacks } from './snack.ts'

/**
 * Has an entry for each tone; `plain` stands without an icon unless the notice brings its own.
 */
const icons = { error: ErrorOutline, success: CheckCircle, info: Info, warning: Warning, plain: undefined }

/** Where the notice stands. It is there before the text is, or a screen reader misses the first one. */
export const SnackPlace = observer(function SnackPlace() {
  const { shown } = snacks
  const { close } = useTexts(commonTexts)
  // When a layer closes, its notice moves to the one below. It doesn't come in again.
  const [shownBefore] = useState(shown?.id)
  // With no notice the defaults keep the lookup below valid, though nothing of it is drawn.
  const { tone = 'plain', look = 'v2' } = shown ?? {}
  const Icon = icons[tone]
  return (
    <div className={styles.place} aria-live="polite">
      {shown && (
        <div
          key={shown.id}
          className={styles.snack}
          role={tone === 'error' ? 'alert' : 'status'}
          data-still={shown.id === shownBefore || undefined}
          data-tone={tone}
          data-older={look === 'older' || undefined}
          data-testid={shown.testId}
        >
          {shown.icon ?? (Icon && <Icon width={20} />)}
          <span>{shown.text}</span>
          {shown.action && (
            <button
              type="button"
              onClick={() => {
                // Hidden first: if `onTap` shows a new notice, hiding afterwards would take that
                // one away.
                snacks.hide()
                shown.action?.onTap()
              }}
            >
              {shown.action.label}
            </button>
          )}
          {shown.stays && (
            <button type="button" aria-label={close} onClick={snacks.hide}>
              <CloseIcon width={20} />
            </button>
          )}
        </div>
      )}
    </div>
  )
})
