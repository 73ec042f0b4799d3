/*
 * Takes four files through keeping, releasing and sweeping, with a clock that decides which are
 * old enough to go.
 */
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testFiles } from '#platform/files/testFiles.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { KeptFiles } from './KeptFiles.ts'

const DAY = 86_400_000

test('a file goes with its last keeper; what nobody keeps goes a week after it was written', async () => {
  const clock = testClock()
  const files = testFiles(() => clock.now().getTime())
  const app = new App(testPlatform({ clock, files }))
  const kept = app.get(KeptFiles)
  const paths = async () => (await files.list()).map(({ path }) => path)
  for (const path of ['tray/a.jpg', 'tray/a.jpg2', 'tray/lost.jpg']) await files.write(path, 'photo')
  await kept.keep('tray/a.jpg', 'draft')
  await kept.keep('tray/a.jpg', 'outbox')
  // The same keeper again is the same entry, so one `release` will do.
  await kept.keep('tray/a.jpg', 'outbox')
  await kept.keep('tray/a.jpg2', 'draft')
  await kept.release('tray/a.jpg', 'draft')
  await clock.move(7 * DAY)
  await kept.sweep()
  expect(await paths()).toHaveLength(3)

  // At exactly 7 days a file is not yet older than the limit; 1 ms later `tray/lost.jpg` is.
  await clock.move(1)
  await files.write('tray/new.jpg', 'photo')
  await new App({ ...app.platform }).get(KeptFiles).sweep()
  expect(await paths()).toEqual(['tray/a.jpg', 'tray/a.jpg2', 'tray/new.jpg'])
  await kept.release('tray/a.jpg', 'outbox')
  expect(await paths()).toEqual(['tray/a.jpg2', 'tray/new.jpg'])

  // `tray/a.jpg2` is old and its one keeper is gone. `tray/new.jpg` has no keeper, but is too
  // young.
  await kept.sweep((by) => by === 'draft')
  expect(await paths()).toEqual(['tray/new.jpg'])
})
