/*
 * Checks the date pickers, the day strip and the older range selector in a browser. The pickers
 * return promises, so a test opens one, taps or types, and only then awaits the result. Days are
 * found by their data-day attribute, which doesn't depend on the language. Expected values are
 * counted from the fixed day below, except in the last test, which sets its own clock.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { pickDate, pickRange } from '#kit/dates/pickDate.ts'
import { testView } from '#kit/testView.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { DayStrip } from '#unopened/kit/dates/DayStrip.tsx'
import { DateRangeSelector } from './DateRangeSelector.tsx'

// The phone in memory stands at this day.
const today = '2026-01-15'
/**
 * null until that day is drawn, which makes the waiting in tapDay try again.
 */
const day = (date: IsoDay) => document.querySelector(`[data-day="${date}"] button`)
const tapDay = async (date: IsoDay) => userEvent.click(await vi.waitUntil(() => day(date), 20_000))

test('a range is picked by its two ends in any order, in the reader’s language, and not after today', async () => {
  const { app } = testView(null)
  await app.get(Bhasha).change('te')
  const picked = pickRange({ max: today })
  // The later end is tapped first, yet the result has "from" before "to".
  await tapDay('2026-01-12')
  await expect.element(page.getByText('12 జనవరి 2026', { exact: true })).toBeVisible()
  expect(day('2026-01-16')).toBeDisabled()
  await tapDay('2026-01-05')
  await userEvent.click(page.getByTestId('dates-done'))
  expect(await picked).toEqual({ from: '2026-01-05', to: '2026-01-12' })
  // The tests below look for English button names.
  await app.get(Bhasha).change('en')
})

test('the way to other months stays where it is, however many weeks they have', async () => {
  testView(null)
  // February 2027 has 28 days from a Monday, January 31 from a Friday, so the two months fill
  // different numbers of weeks.
  const picked = pickDate({ initial: '2027-02-10' })
  const back = page.getByRole('button', { name: 'Previous month' })
  const top = () => Math.round(back.element().getBoundingClientRect().top)
  await expect.poll(() => day('2027-02-10')).toBeTruthy()
  // Measured only once running animations have ended; a sheet still moving would give a wrong
  // starting position.
  await Promise.all(document.getAnimations().map(({ finished }) => finished))
  const before = top()
  await userEvent.click(back)
  // Waits for January to be drawn; measured sooner, the position would still be February's.
  await vi.waitUntil(() => day('2027-01-31'))
  expect(top()).toBe(before)
  await tapDay('2027-01-31')
  expect(await picked).toBe('2027-01-31')
})

test('one day answers at once; the keyboard moves through the days', async () => {
  testView(null)
  const tapped = pickDate({ initial: '2025-12-31', min: '2025-12-01', max: today })
  await tapDay('2025-12-24')
  expect(await tapped).toBe('2025-12-24')
  const typed = pickDate({ initial: '2025-12-31' })
  // Keys go to whatever has the focus, so the 31 must have it before they are sent.
  await expect.poll(() => document.activeElement?.textContent).toBe('31')
  await userEvent.keyboard('{ArrowRight}{Enter}')
  // One step right from 31 December crosses into the next month and year.
  expect(await typed).toBe('2026-01-01')
})

test.each([
  ['2026-01-15', 'आज', 'Sun 11 Jan', 0],
  ['2026-01-14', 'कल', 'Sun 11 Jan', 0],
  ['2026-01-05', '10 दिन पहले', 'Sat 3 Jan', 1],
] as const)('the days around %s', async (selected, caption, first, toToday) => {
  const select = vi.fn()
  testView(<DayStrip selected={selected} done={new Set()} onSelect={select} />)
  await expect.element(page.getByText(caption)).toBeVisible()
  const days = page.getByRole('button').elements()
  // Five days are shown: 11 to 15 January for the first two rows, 3 to 7 January for the last.
  // There today isn't among them, and a sixth button leads to it.
  expect([days[0]?.getAttribute('aria-label'), days.length]).toEqual([first, 5 + toToday])
  // In all three rows the last button means today, either as the last day or as the extra one.
  await userEvent.click(page.getByRole('button').last())
  expect(select).toHaveBeenCalledWith(today)
})

test('the older selector steps by days between 90 days ago and today, and keeps the picked day in the middle', async () => {
  const change = vi.fn()
  const selector = (selectedDate: IsoDay, stripDate: IsoDay) => (
    <DateRangeSelector
      selectedLabel="Last Month"
      selectedDate={selectedDate}
      rangeLabel="Last Month"
      stripDate={stripDate}
      onPillTapped={() => {}}
      onDateChanged={change}
      hasData={() => false}
    />
  )
  // The spy doesn't change the props, so a new date shows only after redraw.
  const { redraw, place } = testView(selector(today, today))
  const previous = page.getByRole('button', { name: 'Previous day' })
  await expect.element(page.getByRole('button', { name: 'Next day' })).toBeDisabled()
  await userEvent.click(previous)
  expect(change).toHaveBeenCalledWith('2026-01-14')
  // 17 October is exactly 90 days before today, where the way back ends. 2 January is 13 days
  // back, so it is child 13 of the strip.
  redraw(selector('2025-10-17', '2026-01-02'))
  await expect.element(previous).toBeDisabled()
  const strip = place.querySelector('ul')!
  expect(strip.children).toHaveLength(30)
  const middle = () => {
    const pill = strip.children[13]!.getBoundingClientRect()
    return Math.round(pill.left + pill.width / 2)
  }
  // Polled, because a move after the first display may scroll gradually.
  await expect.poll(middle).toBe(195)
})

test('on a phone whose clock is fast the next day begins when the server’s does', async () => {
  // The written offset fixes the instant, whatever the time zone of the machine.
  const clock = testClock(new Date('2026-01-15T23:59+05:30'))
  const { app, redraw } = testView(null, { clock })
  // The server's time is 23:58:55, so the phone is five seconds ahead.
  app.get(ServerClock).hear(new Headers({ Date: new Date('2026-01-15T23:58:55+05:30').toUTCString() }))
  const ignore = () => {}
  const shown = { selectedLabel: 'Custom', selectedDate: today, hasData: () => false } as const
  redraw(<DateRangeSelector {...shown} onPillTapped={ignore} onDateChanged={ignore} />)
  const next = page.getByRole('button', { name: 'Next day' })
  await expect.element(next).toBeDisabled()
  // The phone now reads 00:00:01, the server only 23:59:56, so today is still the last day.
  await clock.move(61_000)
  await expect.element(next).toBeDisabled()
  // Five seconds later the server reads 00:00:01 too, and the next day opens.
  await clock.move(5000)
  await expect.element(next).toBeEnabled()
})
