/*
 * Stacks the warnings, the message being answered and the field with its buttons. The text lives
 * in the group's composer: typing goes to `write`, and the observer draws what that made of it.
 * Both buttons end in `files.attach`, the camera one naming its source.
 */
import { observer } from 'mobx-react-lite'
import { SaleChatComposer } from '#kit/chat/composer/SaleChatComposer.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { useLayerWork } from '#kit/stack/useLayer.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { useGroup } from '../useGroup.ts'
import styles from './ComposerArea.module.css'
import { ComposerFaults } from './ComposerFaults.tsx'
import { ReplyStrip } from './ReplyStrip.tsx'
import { writingTexts } from './texts/index.ts'
import { useComposerField } from './useComposerField.ts'

/** What one writes with, below the messages. */
export const ComposerArea = observer(function ComposerArea() {
  const { composer, files } = useGroup()
  const t = useTexts(writingTexts)
  const { send } = useTexts(commonTexts)
  const { takePhoto } = useTexts(photoTexts)
  const field = useComposerField(composer)
  // This work holds the text only while the disk doesn't keep it; a saved draft leaves it empty.
  useLayerWork(composer.work)
  // `write` and `send` are passed on without their composer, so they must stay bound to it.
  return (
    <div className={styles.area}>
      <ComposerFaults />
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
