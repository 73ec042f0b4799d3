/*
 * Sends a job of three photos and edits a draft, both kept by UnfinishedWorkTrial beyond the life
 * of the page. After mounting, open fills the field and the list from the stored drafts and
 * follows a remembered job. Typing changes the field, while the list stays as it was found on
 * opening.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Button } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import styles from './Phone.module.css'
import { UnfinishedWorkTrial } from './UnfinishedWorkTrial.ts'

/** Open it as `gallery.html?phone#UnfinishedWork` after signing in to the app. */
export default observer(function UnfinishedWorkPage() {
  const app = useApp()
  const [trial] = useState(() => new UnfinishedWorkTrial(app))
  useEffect(() => void trial.open(), [trial])
  return (
    <main className={styles.page}>
      <Button label="Send three photos" testId="unfinished-send" onTap={trial.send} />
      <output data-testid="unfinished-job">{trial.job}</output>
      <label>
        A draft
        <input data-testid="unfinished-text" value={trial.text} onChange={(event) => trial.write(event.target.value)} />
      </label>
      <ul data-testid="unfinished-drafts">
        {trial.drafts.map((text) => (
          <li key={text}>{text}</li>
        ))}
      </ul>
    </main>
  )
})
