/*
 * Checks in a real browser that strips add up their heights, and that the page's `--strip` and an
 * open sheet follow when strips go.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { showSheet } from './showSheet.ts'
import { TopStrip } from './TopStrip.tsx'

/**
 * The key keeps "help" mounted when "call" above it is removed.
 */
const strip = (name: string, height: number) => (
  <TopStrip key={name} label={name}>
    <div style={{ height }}>{name}</div>
  </TopStrip>
)

test('strips stand under each other, and whatever opens leaves them their room', async () => {
  const { redraw } = testView('the page')
  const room = () => getComputedStyle(document.documentElement).getPropertyValue('--strip')
  redraw('the page', '', [strip('call', 50), strip('help', 30)])
  await vi.waitFor(() => expect(room()).toBe('80px'))
  expect(page.getByText('help', { exact: true }).element().getBoundingClientRect().top).toBe(50)
  void showSheet(() => <p>a sheet</p>, { heights: [1] })
  await expect.element(page.getByText('a sheet')).toBeVisible()
  const top = () => document.querySelector('dialog > :first-child')?.getBoundingClientRect().top
  // 50 + 30: even a sheet of full height begins below both strips.
  await vi.waitFor(() => expect(top()).toBe(80))
  redraw('the page', '', [strip('help', 30)])
  await vi.waitFor(() => expect([room(), top()]).toEqual(['30px', 30]))
  redraw('the page')
  // The last cleanup removes the inline property, so this value comes from a stylesheet.
  await vi.waitFor(() => expect(room()).toBe('0px'))
})
