/*
 * Puts the offline strip above the current greeting and buttons for the first three greetings on
 * offer. A tap sets the tag line in its provider, and the observer draws the new text.
 * `sendGreetings` starts after mounting, and whatever it returns is handed to React as the
 * effect's cleanup.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { TagLineProvider } from '#core/preferences/TagLineProvider.ts'
import { TagLineConstants } from '#core/preferences/tagLines.ts'
import { sendGreetings } from '#data/offline-queue/sendGreetings.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import { OfflineQueueIndicator } from './screens.ts'

/** Greetings are what may wait for the network. The older homes show the strip, too. */
export default observer(function OfflineQueueGallery() {
  const app = useApp()
  const { tagLine, setTagLine } = app.get(TagLineProvider)
  useEffect(() => sendGreetings(app), [app])
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12 }}>
      <OfflineQueueIndicator showWhenEmpty />
      <div style={{ display: 'grid', gap: 12, padding: 16 }}>
        <p data-testid="greeting">{tagLine}</p>
        {TagLineConstants.options.slice(0, 3).map(({ text }, at) => (
          <CustomButton key={text} label={text} testId={`greeting-${at}`} onTap={() => setTagLine(text)} />
        ))}
      </div>
    </main>
  )
})
