/*
 * Puts one typed text through the stores of PhoneTrial and lists what comes back from them. The
 * page itself keeps only the text of the field. The results belong to the trial, which reads on
 * mount and after a write, and the observer redraws when they change. Vibration, sharing and links
 * go straight to the platform, as they leave nothing to read back.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Button } from '#kit/controls/Button.tsx'
import styles from './Phone.module.css'
import { PhoneTrial } from './PhoneTrial.ts'

/** Unlike the other pages, this one works on the real phone: what is written here lies on its disk. */
export default observer(function PhonePage() {
  const [trial] = useState(() => new PhoneTrial())
  const [text, setText] = useState('')
  // An effect may return only a cleanup function or nothing, so void drops the promise.
  useEffect(() => void trial.read(), [trial])
  // Here void is left out: if keepApp returns a function, React calls it as the cleanup on
  // unmount.
  useEffect(() => trial.platform.updates.keepApp(), [trial])
  const { haptics, share, links, updates } = trial.platform
  return (
    <main className={styles.page}>
      <label>
        A text for every store
        <input data-testid="phone-text" value={text} onChange={(event) => setText(event.target.value)} />
      </label>
      <Button label="Write and read back" testId="phone-write" onTap={() => trial.write(text)} />
      <dl>
        <dt>database kept in</dt>
        <dd data-testid="phone-kept">{trial.kept}</dd>
        <dt>heard from another window</dt>
        <dd data-testid="phone-heard">{trial.heard}</dd>
        {Object.entries(trial.found).map(([name, value]) => (
          <div key={name}>
            <dt>{name}</dt>
            <dd data-testid={`phone-${name}`}>{value}</dd>
          </div>
        ))}
      </dl>
      <Button kind="outlined" label="Vibrate" onTap={() => haptics.heavy()} />
      <Button kind="outlined" label="Share the text" onTap={() => share.share({ text })} />
      <Button kind="outlined" label="Open a page outside" onTap={() => links.open(location.href)} />
      <Button kind="outlined" label="Write the text to the log" testId="phone-log" onTap={() => trial.writeLog(text)} />
      <Button kind="outlined" label="Share the log" onTap={() => trial.shareLog()} />
      <pre data-testid="phone-logged">{trial.logged}</pre>
      {updates.waiting && <Button label="Let the newer app in" testId="phone-take-over" onTap={updates.takeOver} />}
    </main>
  )
})
