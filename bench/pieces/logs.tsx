/*
 * Writes 19,900 log lines into the app's own log database and then shows a button that opens the
 * logging dashboard. The lines carry the id of the running session, so they belong to it like
 * lines that the app logged itself. All is written and loaded before the button appears, so a tap
 * on it meets a full log.
 */
import { createRoot } from 'react-dom/client'
import { LogDatabase } from '#core/logging/LogDatabase.ts'
import { SessionManager } from '#core/logging/SessionManager.ts'
import { localTime } from '#core/time/wireTime.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import { loggingDashboardScreen } from '#unopened/people/logs/screens.ts'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

const LINES = 19_900

/** A phone that has logged as much as it keeps, and a button that opens its logging dashboard. */
export default async function logs(): Promise<void> {
  const { app } = benchApp()
  await textsIn('en').load()
  const database = app.get(LogDatabase)
  const session_id = app.get(SessionManager).owner.sessionId
  // A day ago. The lines lie one second apart and span about five and a half hours, so all of
  // their times are in the past.
  const begin = Date.now() - 86_400_000
  for (let n = 0; n < LINES; n++) {
    const timestamp = localTime(new Date(begin + n * 1000))
    // Each seventh line, from 0 on, is longer than the others, so the rows differ in length.
    const message = `GET /api/sales/daily?shop=${n} → 200 (${n % 900}ms)${n % 7 ? '' : ', which took longer than it should'}`
    const line = { id: `line-${n}`, timestamp, level: n % 50 ? 'info' : 'error', tag: 'API', message }
    database.insert('log_entries', { ...line, session_id, created_at: timestamp })
  }
  // The inserts aren't awaited one by one; this waits until they are written.
  await database.flush()
  // Loads the screen ahead, so that the tap doesn't have to wait for it.
  await loggingDashboardScreen.screen.load()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <CustomButton label="Open" testId="open" onTap={() => open(loggingDashboardScreen)} />
      </PageStackView>
    </AppProvider>,
  )
}
