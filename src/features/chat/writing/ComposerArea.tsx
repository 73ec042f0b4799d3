/*
 * Joins the open group's composer and files to the input field: text, sending and the busy state
 * come from the composer, attachments go to the files. The two warnings and the reply strip stand
 * above the field. It must be drawn inside a GroupContext, from which useGroup takes the state.
 */
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef } from 'react'
import { SaleChatComposer } from '#kit/chat/composer/SaleChatComposer.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { useGroup } from '../useGroup.ts'
import styles from './ComposerArea.module.css'
import { ReplyStrip } from './ReplyStrip.tsx'
import { writingTexts } from './texts/index.ts'

/** What one writes with, below the messages. */
export const ComposerArea = observer(function ComposerArea() {
  const { composer, files } = useGroup()
  const t = useTexts(writingTexts)
  const { send } = useTexts(commonTexts)
  const { takePhoto } = useTexts(photoTexts)
  const { configText } = useApp().get(Bhasha)
  const field = useRef<HTMLTextAreaElement>(null)
  // Lends the text field to the composer, which is no part of React. A layout effect runs when the
  // ref is already set and before the browser paints. The cleanup takes the element back, so that
  // the composer doesn't hold on to one that has left the page.
  useLayoutEffect(() => {
    composer.field = field.current
    return () => {
      composer.field = null
    }
  }, [composer])
  return (
    <div className={styles.area}>
      {composer.isUnsafe && (
        <p className={styles.notKept} role="alert">
          {t.draftNotKept}
        </p>
      )}
      {composer.failed && (
        <p className={styles.fault} role="alert" data-testid="v2-reply-queue-error">
          {configText('group.reply_send_failed')}
        </p>
      )}
      <ReplyStrip />
      <SaleChatComposer
        ref={field}
        text={composer.text}
        onWrite={composer.write}
        hint={t.writeHere}
        sendLabel={send}
        onSend={composer.send}
        busy={composer.busy}
        attach={{ label: t.attach, onTap: () => files.attach() }}
        camera={{ label: takePhoto, onTap: () => files.attach('camera') }}
      />
    </div>
  )
})
