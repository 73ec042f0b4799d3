/*
 * Runs the debug log on a test platform and checks what a reader of it gets: entries, counts,
 * tags, the live feed and the exported text. The last test leaves that service and watches the
 * console instead, where the app logger writes through the same privacy filter. Each log test
 * makes its own app, so no entries carry over between them.
 */
import { expect, test, vi } from 'vitest'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { AppLogger } from './AppLogger.ts'
import { DebugLogService } from './DebugLogService.ts'

const debugLog = () => new App(testPlatform()).get(DebugLogService)

test('the last 500 entries can be filtered, counted and followed', () => {
  const log = debugLog()
  expect(log.countsByLevel).toEqual({ debug: 0, info: 0, warning: 0, error: 0, success: 0 })
  const heard = vi.fn()
  const stop = log.onEntry(heard)
  log.info('Scanner', 'Paper found')
  stop()
  log.error('Tray', 'Upload failed', new Error('no line'))
  expect(heard).toHaveBeenCalledOnce()
  expect(log.getLogs({ tag: 'scan' }).map(({ message }) => message)).toEqual(['Paper found'])
  expect(log.getLogs({ level: 'error', search: 'NO LINE' })).toMatchObject([
    { message: 'Upload failed: Error: no line' },
  ])
  expect(log.tags).toEqual(['Scanner', 'Tray'])
  // With the two entries above these make 501, so the oldest, "Paper found", drops out and takes
  // the tag "Scanner" with it.
  for (let n = 0; n < 499; n += 1) log.log('Tray', `${n}`)
  expect(log.allLogs).toHaveLength(500)
  expect(log.tags).toEqual(['Tray'])
})

test('the export names the phone, counts all entries, lists the chosen ones and holds no secret', async () => {
  vi.stubEnv('TZ', 'Asia/Kolkata')
  const log = debugLog()
  log.info('Scanner', 'seen by 9876543210 with {"otp":4242}')
  log.success('Tray', 'sent')
  const line = '═'.repeat(55)
  // Two entries are counted though one is listed, as the count ignores the filter. The device text
  // ends in its own line break, which gives the second empty line after it.
  expect(await log.exportText({ tag: 'scan' })).toBe(
    [
      line,
      'Brevanto Debug Logs',
      'Exported: 2026-01-15 12:00:00',
      line,
      '',
      '📱 Android Device Info:',
      '  Model: Test phone',
      '  Android: 14',
      '',
      '',
      line,
      'LOGS (2 entries)',
      'Filter: Tag = scan',
      line,
      '',
      '[12:00:00.000] ℹ️ [Scanner] seen by ******3210 with {[REDACTED]}',
      '',
    ].join('\n'),
  )
  vi.unstubAllEnvs()
})

test('the console learns what failed and where, but no secret', async () => {
  const written = vi.spyOn(console, 'error').mockImplementation(() => {})
  AppLogger.logException('Pick from Camera', new Error('token=rum42'), { permission: 'camera', otp: 4242 })
  // The logger loads its filter with an `import()` first, so the console is written to only after
  // the call has returned.
  await vi.waitFor(() => expect(written).toHaveBeenCalled())
  const text = written.mock.lastCall?.[0]
  written.mockRestore()
  expect(text).toContain('Exception in Pick from Camera\nException: Error: token=[REDACTED]\nAdditional Data:\n')
  expect(text).toContain('  permission: camera\n  otp: [REDACTED]\n')
  expect(text).not.toMatch(/rum42|4242/)
})
