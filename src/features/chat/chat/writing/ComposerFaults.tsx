/*
 * Warns about the text in the group's composer, and draws nothing while neither flag is set.
 * `role="alert"` lets a screen reader speak a warning as it appears.
 */
import { observer } from 'mobx-react-lite'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { useGroup } from '../useGroup.ts'
import styles from './ComposerArea.module.css'
import { writingTexts } from './texts/index.ts'

/** Above the field: what is written wouldn't outlive the page, or couldn't be taken. */
export const ComposerFaults = observer(function ComposerFaults() {
  const { composer } = useGroup()
  const { draftNotKept } = useTexts(writingTexts)
  const { configText } = useApp().get(Bhasha)
  // The two flags are independent, so both warnings can stand together: a text may be refused by
  // the outbox and unsaved as well.
  return (
    <>
      {composer.isUnsafe && (
        <p className={styles.notKept} role="alert">
          {draftNotKept}
        </p>
      )}
      {composer.failed && (
        <p className={styles.fault} role="alert" data-testid="v2-reply-queue-error">
          {configText('group.reply_send_failed')}
        </p>
      )}
    </>
  )
})
