/*
 * Tests what the phone remembers: the date filter, the theme, the greeting and the filters of each
 * screen. Most tests build an App on test preferences and look at what its providers make of them.
 * A second App on the same preferences stands for a restart, which separates what was stored from
 * what was only held in memory.
 */
import { autorun } from 'mobx'
import { expect, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testPreferences } from '#platform/preferences/testPreferences.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { TagLineProvider } from '#unopened/kit/home/TagLineProvider.ts'
import { DEFAULT_THEME, ThemeProvider } from '#unopened/people/settings/ThemeProvider.ts'
import { DateFilterProvider } from './DateFilterProvider.ts'
import { ScreenFilterMemory } from './ScreenFilterMemory.ts'

/**
 * Each `open` makes a new App, but all of them share one set of preferences.
 */
const phone = (stored: Record<string, string> = {}) => {
  const preferences = testPreferences(stored)
  return { preferences, open: () => new App(testPlatform({ preferences })) }
}

/**
 * Parts left out get no key at all, as on a phone where they were never saved.
 */
const filter = (label: string, date = '', rangeLabel = '', stripDate = '') => ({
  sales_date_filter_label: label,
  ...(date && { sales_date_filter_date: `${date}T00:00:00.000` }),
  ...(rangeLabel && { sales_date_filter_range_label: rangeLabel }),
  ...(stripDate && { sales_date_filter_strip_date: `${stripDate}T00:00:00.000` }),
})

/** Every test phone starts on 15 January 2026. */
test.each<[string, Record<string, string>, string, string, string | undefined, string | undefined]>([
  ['nothing', {}, 'Yesterday', '2026-01-14', undefined, undefined],
  ['an old "Today"', filter('Today', '2026-01-02'), 'Today', '2026-01-15', undefined, undefined],
  ['a range', filter('Last 7 Days'), 'Last 7 Days', '2026-01-14', 'Last 7 Days', undefined],
  [
    'a day in a range',
    filter('Last Month', '', '', '2026-01-15'),
    'Last Month',
    '2026-01-15',
    'Last Month',
    '2026-01-15',
  ],
  ['a day', filter('Custom', '2025-10-17'), 'Custom', '2025-10-17', undefined, undefined],
  ['a day too long ago', filter('Custom', '2025-10-16'), 'Yesterday', '2026-01-14', undefined, undefined],
  ['a day to come', filter('Custom', '2026-01-16'), 'Yesterday', '2026-01-14', undefined, undefined],
  ['a strange label', filter('Last Year', '2026-01-10'), 'Yesterday', '2026-01-14', undefined, undefined],
])('the date filter after %s', (_, stored, label, date, range, strip) => {
  // The limit is 90 days and includes its last day: counted back from 15 January 2026 that is 17
  // October 2025, so the 16th already gives way to yesterday.
  const restored = phone(stored).open().get(DateFilterProvider)
  expect([restored.label, restored.selectedDate, restored.rangeLabel, restored.stripDate]).toEqual([
    label,
    date,
    range,
    strip,
  ])
  // This goes by the stored label, not the shown one: "Last Year" counts as saved although
  // "Yesterday" is shown in its place.
  expect(restored.hasSavedFilter).toBe('sales_date_filter_label' in stored)
})

test('a chosen filter is kept whole, and the next one leaves nothing of it behind', () => {
  const { preferences, open } = phone()
  const dates = open().get(DateFilterProvider)
  dates.setFilter({ label: 'Last Month', rangeLabel: 'Last Month', date: '2026-01-10', stripDate: '2026-01-10' })
  expect(open().get(DateFilterProvider)).toMatchObject({ label: 'Last Month', stripDate: '2026-01-10' })
  // Without `rangeLabel` and `stripDate` the filter must delete their keys, or the next start
  // would mix the old range into the new day.
  dates.setFilter({ label: 'Custom', date: '2026-01-09' })
  const kept = preferences.keys().filter((key) => key.startsWith('sales_date_filter'))
  expect(kept).toEqual(['sales_date_filter_label', 'sales_date_filter_date'])
  expect(dates).toMatchObject({ rangeLabel: undefined, selectedDate: '2026-01-09', hasSavedFilter: true })
})

test('after midnight "Today" and "Yesterday" are other days, and a chosen day is still the same', async () => {
  const clock = testClock()
  const dates = new App(testPlatform({ clock })).get(DateFilterProvider)
  dates.setFilter({ label: 'Today', date: '2026-01-15' })
  // One day in milliseconds, from 15 to 16 January.
  await clock.move(86_400_000)
  // The date saved along with "Today" was the 15th; the label wins, and the day is worked out from
  // the clock again.
  expect(dates.selectedDate).toBe('2026-01-16')
  dates.setFilter({ label: 'Custom', date: '2026-01-09', stripDate: '2026-01-09' })
  expect(dates).toMatchObject({ selectedDate: '2026-01-09', stripDate: '2026-01-09' })
})

test('what the phone refuses to store is logged, and holds until the app closes', async () => {
  const written = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { preferences, open } = phone()
  const theme = open().get(ThemeProvider)
  // Refused only from here on, so the provider has started normally and just the write of the new
  // theme fails.
  preferences.refuse = true
  theme.setTheme('dark')
  await vi.waitFor(() => expect(written.mock.lastCall?.[0]).toBe('Failed to save string: theme'))
  written.mockRestore()
  // The running app keeps 'dark' in memory. The second one finds nothing stored and falls back to
  // the default.
  expect([theme.themeKey, open().get(ThemeProvider).themeKey]).toEqual(['dark', 'warm_white'])
})

test('a server theme counts only when customised, and an equal one draws nothing again', () => {
  const theme = phone().open().get(ThemeProvider)
  const seen: (string | undefined)[] = []
  // Runs once at the start, which gives the first undefined, and then only when something it has
  // read changes.
  autorun(() => seen.push(theme.serverTheme?.primaryColor))
  const green = { ...DEFAULT_THEME, customised: true, primaryColor: '#00FF00' }
  theme.applyServerTheme(DEFAULT_THEME)
  theme.applyServerTheme(green)
  // A copy with equal contents is a new object, so comparing by identity would push the same
  // colour a second time.
  theme.applyServerTheme({ ...green })
  // A theme that isn't customised also takes away the one that counted before.
  theme.applyServerTheme(DEFAULT_THEME)
  expect(seen).toEqual([undefined, '#00FF00', undefined])
})

test('a greeting from an older version is put into its script; a new one counts whether or not the server hears it', async () => {
  const { open } = phone({ selected_tagline: 'Jai Shri Ram' })
  const greeting = open().get(TagLineProvider)
  expect(greeting.tagLine).toBe('जय श्री राम')
  expect(phone().open().get(TagLineProvider).tagLine).toBe('ॐ नमः शिवाय')

  const written = vi.spyOn(console, 'error').mockImplementation(() => {})
  // The call to the server fails, yet `setTagLine` must not reject, or the await below would end
  // the test.
  greeting.send = vi.fn().mockRejectedValue(new Error('no line'))
  await greeting.setTagLine('नमस्ते')
  expect(greeting.send).toHaveBeenCalledWith('नमस्ते')
  await vi.waitFor(() => expect(written).toHaveBeenCalledOnce())
  written.mockRestore()
  // A new App reads the greeting from the phone, so it was stored despite the failed call.
  expect(open().get(TagLineProvider).tagLine).toBe('नमस्ते')
})

test('a screen finds its filters again, the next person doesn’t', async () => {
  const app = phone().open()
  const memory = app.get(ScreenFilterMemory)
  expect(memory.remember('sales', 'shop', 's1')).toBe('s1')
  expect(memory.forScreen('sales').get('shop')).toBe('s1')
  expect(memory.forScreen('stock').size).toBe(0)
  await app.session.clearSession()
  // The map is asked for again because a change of session drops the maps from the store without
  // emptying them: one fetched earlier would still hold 's1'.
  expect(memory.forScreen('sales').size).toBe(0)
})
