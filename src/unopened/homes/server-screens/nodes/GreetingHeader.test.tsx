/*
 * Checks that the greeting's date follows the server's clock when the phone's clock is a day
 * ahead.
 */
import { expect, test } from 'vitest'
import { ServerClock } from '#core/server/ServerClock.ts'
import { testApp } from '#core/testApp.ts'
import { testView } from '#kit/testView.tsx'
import { readScreenDocument } from '#unopened/homes/server-screens/ScreenDocument.ts'
import { SDUIGreetingHeader } from './GreetingHeader.tsx'

test('above the figures stands the day that the shop has, not that of a phone with a wrong date', async () => {
  const { platform, clock } = testApp()
  clock.set(new Date('2026-02-01T06:30:00Z'))
  const view = testView(null, platform)
  // The server says Saturday, the phone Sunday 1 February. Hearing the header before the drawing
  // gives the two days something to differ by.
  view.app.get(ServerClock).hear(new Headers({ Date: 'Sat, 31 Jan 2026 06:30:00 GMT' }))
  const greeting = { type: 'greeting_header', props: { show_date_info: true } }
  view.redraw(<SDUIGreetingHeader node={readScreenDocument({ screens: { home: greeting } }).screens.get('home')!} />)
  // This pattern fits either day, so it merely waits for a date; the next line tells which one it
  // is.
  await expect.poll(() => view.place.textContent).toMatch(/day, \d/)
  expect(view.place.textContent).toContain('Saturday, 31 Jan')
})
