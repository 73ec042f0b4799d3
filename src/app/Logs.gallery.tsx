/*
 * Lists the app's recent log lines beside buttons that each provoke something worth logging, from
 * a plain line to an uncaught error and a closed database. The buttons never touch the list: the
 * logging service reports a new line, and the component then reads the recent lines anew into its
 * state. The count of waiting lines is different: it is asked from the database for the session's
 * owner, and stays as it was until the next tap.
 */
import { useEffect, useState } from 'react'
import { LogDatabase } from '#core/logging/LogDatabase.ts'
import { LoggingService } from '#core/logging/LoggingService.ts'
import { SessionManager } from '#core/logging/SessionManager.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { Button } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import { listenForErrors } from './errorHooks.ts'
import { errorListeners } from './slots.ts'
import { startLogging } from './startLogging.ts'

/** What the app writes down about itself, and what becomes of an error that nobody catches. */
export default function LogsGallery() {
  const app = useApp()
  const log = app.get(LoggingService)
  const [lines, setLines] = useState(log.getRecentLogs())
  const [waiting, setWaiting] = useState<number>()
  useEffect(() => {
    // With a listener already in the list, neither the hooks nor the logging are started again.
    if (errorListeners.length === 0) {
      listenForErrors()
      void startLogging(app).then((listener) => errorListeners.push(listener))
    }
    // What onLine returns goes to React as the cleanup, so the subscription ends with the
    // component.
    return log.onLine(() => setLines(log.getRecentLogs()))
  }, [app, log])
  return (
    <div style={{ display: 'grid', gap: 8, padding: 16 }}>
      <Button label="Write a line" onTap={() => log.info('Gallery', 'A line by 9876543210')} />
      <Button
        label={waiting === undefined ? 'Count what waits' : `${waiting} lines wait`}
        testId="log-count"
        onTap={async () => setWaiting(await app.get(LogDatabase).countWaiting(app.get(SessionManager).owner))}
      />
      <Button label="Ask the server" testId="log-call" onTap={() => app.get(ApiClient).get('/api/shops')} />
      <Button label="Throw an error" testId="log-throw" onTap={() => setTimeout(fail)} />
      <Button
        label="Close the database"
        testId="log-close"
        onTap={async () => (await app.get(LogDatabase).open()).close()}
      />
      <ol>
        {lines.map(({ id, level, tag, message }) => (
          <li key={id} data-testid="log-line">
            {level} [{tag}] {message}
          </li>
        ))}
      </ol>
    </div>
  )
}

/**
 * Called by setTimeout, it throws after the tap's handler has returned, where no caller can catch
 * it.
 */
function fail() {
  throw new Error('Thrown on purpose')
}
