/*
 * Checks that LogLines puts its pages together without gaps, repeats or disorder, while lines are
 * added and when a filter is set.
 */
import { expect, test } from 'vitest'
import { LoggingService } from '#core/logging/LoggingService.ts'
import { settle, testApp } from '#core/testApp.ts'
import { LogLines } from './LogLines.ts'

test('each line stands once and in its order, also those that come while one looks', async () => {
  const { app, clock } = testApp()
  const log = app.get(LoggingService)
  await log.init()
  await log.clearAllLogs()
  let written = 0
  const write = (most: number) => {
    while (written < most) log.info('Test', `line ${++written}`)
  }
  // With the line about the clearing that makes 250: pages of 100 begin at 0, 100 and 200, and the
  // newest two cover everything from 100 on.
  write(249)
  const lines = new LogLines(app)
  const stop = lines.follow()
  await settle()
  const shown = () => Array.from({ length: lines.count ?? 0 }, (_, at) => lines.lineAt(at)?.message)
  const all = () => ['All logs cleared', ...Array.from({ length: written }, (_, at) => `line ${at + 1}`)]
  // The two newest pages came by themselves.
  expect(shown().slice(100)).toEqual(all().slice(100))
  lines.want(0)
  await settle()
  expect(shown()).toEqual(all())
  // The steps add one line, then begin a fourth page, then jump over several pages at once.
  for (const most of [250, 301, 640]) {
    write(most)
    // Lets the pause pass in which new lines are gathered before they are read.
    await clock.move(600)
    await settle()
    for (let at = 0; at < most; at += 50) lines.want(at)
    await settle()
    expect(shown()).toEqual(all())
  }
  lines.change({ search: 'line 64' })
  await settle()
  expect(shown()).toEqual(['line 64', 'line 640'])
  stop()
})
