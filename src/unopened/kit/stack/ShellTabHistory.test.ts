/*
 * Plays taps and back gestures against ShellTabHistory and compares the tabs passed on the way
 * back.
 */
import { expect, test } from 'vitest'
import { handleShellBack, ShellTabHistory } from './ShellTabHistory.ts'

/** Taps these tabs one after the other, then goes back until that leaves. */
function wayBack(...tabs: number[]) {
  const history = new ShellTabHistory()
  let current = 0
  for (const tab of tabs) {
    // The tab that is left gets pushed, not the new one.
    if (tab !== current) history.push(current)
    current = tab
  }
  const way: number[] = []
  const select = (tab: number) => {
    current = tab
    way.push(tab)
  }
  // Ends the loop should the way back never do so.
  while (handleShellBack(current, history, select)) if (way.length > 30) break
  return way
}

test.each([
  ['there and back', [1, 0, 1], [0, 1, 0]],
  ['a tab that is tapped again adds nothing', [2, 2, 2], [0]],
])('%s', (_, tabs, expected) => expect(wayBack(...tabs)).toEqual(expected))

test('only the last twelve are remembered, and the way ends at the first tab', () => {
  // The 14 taps push 0, 1, 2, 1 and so on. The oldest two, 0 and 1, drop out; the twelve left plus
  // the final step to tab 0 make 13.
  const way = wayBack(...Array.from({ length: 14 }, (_, at) => 1 + (at % 2)))
  expect([way.length, way.at(-1)]).toEqual([13, 0])
})
