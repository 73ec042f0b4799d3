/*
 * Shows the strip of waiting requests above the current greeting and a button to choose another.
 * The strip is told to show itself with an empty queue, too. It is `sendGreetings` that ties the
 * greeting's provider to that queue.
 */
import { observer } from 'mobx-react-lite'
import { CustomButton } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import { pickTagLine } from '#unopened/kit/home/pickTagLine.tsx'
import { TagLineProvider } from '#unopened/kit/home/TagLineProvider.ts'
import { OfflineQueueIndicator } from './screens.ts'

/** Greetings are what may wait for the network. The older homes show the strip, too. */
export default observer(function OfflineQueueGallery() {
  const app = useApp()
  // Used twice, as the button's label and as the title of the picker.
  const title = 'Choose a greeting'
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12 }}>
      <OfflineQueueIndicator showWhenEmpty />
      <div style={{ display: 'grid', gap: 12, padding: 16 }}>
        <p data-testid="greeting">{app.get(TagLineProvider).tagLine}</p>
        <CustomButton label={title} testId="greeting-choose" onTap={() => pickTagLine(app, { title })} />
      </div>
    </main>
  )
})
