/*
 * Opens the older settings, the profile and the help page from one list, and can write sample
 * lines into the debug log. On its first showing it also starts the logging service and lets
 * callLog observe the server transport.
 */
import { useEffect } from 'react'
import { helpSupportScreen } from '#classic/features/people/support/screens.ts'
import { callLog } from '#core/logging/callLog.ts'
import { DebugLogService } from '#core/logging/DebugLogService.ts'
import { LoggingService } from '#core/logging/LoggingService.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { profileScreen } from '#unopened/people/account/screens.ts'
import { settingsScreen } from './screens.ts'

/**
 * Kept outside the component so that it outlives an unmount; a second showing would otherwise add
 * another observer to the same transport.
 */
let isLogging = false

/** The older settings, with all that they lead to. What the app logs by itself is logged here, too. */
export default function SettingsGallery() {
  const app = useApp()
  useEffect(() => {
    if (isLogging) return
    isLogging = true
    const log = app.get(LoggingService)
    // The observer is added only after init has resolved, so it doesn't hear calls made before
    // that.
    void log.init().then(() => app.get(ServerTransport).observe(callLog(app)))
  }, [app])
  const writeLines = () => {
    // One line each as info, warning and error, so that the levels can be told apart in the log
    // pages.
    const log = app.get(DebugLogService)
    log.info('ApiClient', 'GET /api/shops was answered')
    log.log('Scanner', 'The page is dark', 'warning')
    log.error('Auth', 'The session was refused', new Error('401'))
  }
  return (
    <ShopDoors
      testId="settings"
      doors={[
        ['Settings', 'hub', () => open(settingsScreen)],
        ['Profile', 'profile', () => open(profileScreen)],
        ['Help & Support', 'help', () => open(helpSupportScreen)],
        ['Write lines into the debug log', 'lines', writeLines],
      ]}
    />
  )
}
