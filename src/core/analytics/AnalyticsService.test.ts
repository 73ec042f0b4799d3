/*
 * Checks what reaches telemetry from the analytics service: names and fields brought into a fixed
 * shape, and nothing once the user has switched it off. Spies stand in for two telemetry calls.
 */
import { expect, test, vi } from 'vitest'
import { testPreferences } from '#platform/preferences/testPreferences.ts'
import { silentTelemetry } from '#platform/telemetry/silentTelemetry.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { AnalyticsService } from './AnalyticsService.ts'

/**
 * Each call makes a new App, because the service reads the preference once, when it is made. The
 * spies answer promises, since the service attaches a catch to what they return.
 */
function analytics(preferences = testPreferences()) {
  const telemetry = { ...silentTelemetry, event: vi.fn(async () => {}), screen: vi.fn(async () => {}) }
  return { telemetry, service: new App(testPlatform({ preferences, telemetry })).get(AnalyticsService) }
}

test.each([
  ['2 sales sent!', 'e_2_sales_sent_'],
  ['x'.repeat(50), 'x'.repeat(40)],
  ['', ''],
])('the event “%s” is told as “%s”', (name, told) => {
  const { telemetry, service } = analytics()
  // The null field is dropped, the list becomes text, 120 letters are cut to 100, and the number
  // stays a number.
  service.trackEvent(name, { list: [1, 2], none: null, long: 'y'.repeat(120), pages: 3 })
  expect(telemetry.event).toHaveBeenCalledWith(told, { list: '1,2', long: 'y'.repeat(100), pages: 3 })
})

test('who has switched it off tells nothing, no screens either', () => {
  const { telemetry, service } = analytics(testPreferences({ enable_analytics: 'false' }))
  service.trackEvent('login')
  service.trackScreenView('/home')
  expect([telemetry.event, telemetry.screen].flatMap(({ mock }) => mock.calls)).toEqual([])
  // The screen is noted before the switch is looked at, so it is known even when nothing is sent.
  expect(service.currentScreen).toBe('/home')
})
