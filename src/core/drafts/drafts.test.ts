/*
 * Checks drafts over a test platform with a clock that the tests move, so that ages and pauses can
 * be tried right at their limits. The tests of the box save through a `DraftBox` and then look at
 * what is left in the platform's boxes and files, in part through a second `App` over the same
 * platform. The tests of `DelayedSave` and `Work` put a mocked `save` in the place of the disk: a
 * result set with `Once` is used up by the next call, after which saving succeeds again, so the
 * order of calls counts there.
 */
import { expect, test, vi } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { DelayedSave } from './DelayedSave.ts'
import { DraftBox, wholeHoursSince } from './DraftBox.ts'
import { keepUntilOver } from './keepUntilOver.ts'
import { typedForms } from './typedForms.ts'
import { Work } from './Work.ts'

interface Draft {
  note: string
  savedAt: Date
  photos: string[]
}

/**
 * Each `open` makes a new `App`, as a restart would: what it finds must come from the platform,
 * since the memory of unwritten changes and kept photos belongs to the earlier one.
 */
function drafts() {
  const clock = testClock()
  const platform = testPlatform({ clock })
  const open = () =>
    new DraftBox<Draft>(new App(platform), 'smart_sale_drafts', {
      read: (json) => ({
        note: json.text('note') ?? '',
        savedAt: json.dateTime('savedAt') ?? clock.now(),
        photos: json.texts('photos'),
      }),
      expired: ({ savedAt }, now) => wholeHoursSince(savedAt, now) >= 25,
      files: ({ photos }) => photos,
    })
  const draft = (note: string, photos: string[] = []): Draft => ({ note, savedAt: clock.now(), photos })
  return { clock, platform, open, draft }
}

test('a draft outlives the page, is offered for 25 hours, and hides behind no broken neighbour', async () => {
  const { clock, platform, open, draft } = drafts()
  await open().save('12:shop:day', draft('forty rows'))
  // Not valid JSON: `read` gives undefined for it, so `entries` leaves it out and `dropExpired`
  // doesn't touch it.
  await platform.boxes.open('smart_sale_drafts').put('12:broken', '{')
  // The colon ends the id: `12:` doesn't match `1:shop:day`, nor would `1:` match the keys of
  // person 12.
  await open().save('1:shop:day', draft('of another person'))
  // 24 h 59 min are 24 whole hours, still under 25. The minute added below makes it 25, and the
  // draft is too old.
  await clock.move(25 * 3_600_000 - 60_000)
  const after = open()
  expect((await after.withPrefix('12:')).map(({ note }) => note)).toEqual(['forty rows'])
  await clock.move(60_000)
  expect(await after.get('12:shop:day')).toBeUndefined()
  await after.dropExpired()
  expect(await platform.boxes.open('smart_sale_drafts').keys()).toEqual(['12:broken'])
})

test('photos stay as long as the draft names them', async () => {
  const { platform, open, draft } = drafts()
  for (const path of ['a.jpg', 'b.jpg']) await platform.files.write(path, 'page')
  const box = open()
  await box.save('1:d', draft('', ['a.jpg', 'b.jpg']))
  // The old text named both photos, the new one only `b.jpg`: so `a.jpg` is released, and goes
  // because this draft was its last keeper.
  await box.save('1:d', draft('', ['b.jpg']))
  expect((await platform.files.list()).map(({ path }) => path)).toEqual(['b.jpg'])
  // This box has kept nothing itself. It learns of `b.jpg` from the old text, which it must read
  // before deleting it.
  await open().remove('1:d')
  expect(await platform.files.list()).toEqual([])
})

test('whichever form is opened clears the box of all: with their photos, and never what may have arrived', async () => {
  const { clock, platform } = drafts()
  const app = new App(platform)
  const savedAt = clock.now().toISOString()
  const lying = { 'half typed': { photos: ['slip.jpg'] }, 'in doubt': { isInDoubt: true }, corrected: { tries: [{}] } }
  await platform.files.write('slip.jpg', 'slip')
  for (const [key, one] of Object.entries(lying)) await typedForms(app).save(key, { ...one, savedAt })
  await clock.move(25 * 3_600_000)
  // None of the three lies under this form's key: opening it starts `dropExpired` over the whole
  // box. Nobody waits for that, hence `waitFor` below.
  keepUntilOver(app, { form: 'group', work: new Work(() => ({})), bringBack: () => {}, isOver: () => false })
  await vi.waitFor(async () => expect(await platform.files.list()).toEqual([]))
  await vi.waitFor(async () => {
    expect(await platform.boxes.open('typed_forms').keys()).toEqual(['in doubt'])
  })
})

test('an edit is saved after a pause, and at once when the page may go or the form ends', async () => {
  const clock = testClock()
  const lifecycle = testLifecycle()
  const save = vi.fn(async () => {})
  const delayed = new DelayedSave(500, save, clock)
  const end = delayed.saveOnLeaving(lifecycle)
  delayed.soon()
  await clock.move(400)
  delayed.soon()
  // The second `soon` began the pause again: 899 ms after the first one, but only 499 after the
  // second, nothing is saved.
  await clock.move(499)
  expect(save).not.toHaveBeenCalled()
  lifecycle.leave()
  expect(save).toHaveBeenCalledOnce()
  await clock.move(5000)
  expect(save).toHaveBeenCalledOnce()
  delayed.soon()
  end()
  expect(save).toHaveBeenCalledTimes(2)
})

test('what could not be saved is saved when the page may go', async () => {
  const clock = testClock()
  const lifecycle = testLifecycle()
  const save = vi.fn(async () => {}).mockRejectedValueOnce(new Error('No room'))
  const delayed = new DelayedSave(500, save, clock)
  delayed.saveOnLeaving(lifecycle)
  delayed.soon()
  await clock.move(500)
  lifecycle.leave()
  expect(save).toHaveBeenCalledTimes(2)

  // Given up while it was being saved: it must not come back.
  save.mockRejectedValueOnce(new Error('No room'))
  delayed.soon()
  const saving = delayed.now()
  delayed.cancel()
  // `cancel` ends further tries, not the error: who waits for `now` still gets it.
  await expect(saving).rejects.toThrow('No room')
  lifecycle.leave()
  expect(save).toHaveBeenCalledTimes(3)
})

test('work would be lost unless the phone has it, all of it, or it was given up', async () => {
  const clock = testClock()
  const save = vi.fn<() => Promise<void | false>>(async () => {})
  let amount = ''
  const work = new Work(() => ({ amount }))
  const delayed = new DelayedSave(500, save, clock, work)
  // The text is what the form began with, so `isLost` answers without calling `keep`.
  expect(await work.isLost()).toBe(false)
  expect(save).not.toHaveBeenCalled()
  amount = '250'
  // Nobody has said that it was typed: it is written all the same.
  expect(await work.isLost()).toBe(false)
  expect(save).toHaveBeenCalledOnce()
  amount = '2500'
  // Two ways to fail, one for each call below: the disk refuses, or `false` says that not all of
  // it could be kept.
  save.mockRejectedValueOnce(new Error('No room')).mockResolvedValueOnce(false)
  expect(await work.isLost()).toBe(true)
  expect(await work.isLost()).toBe(true)
  delayed.cancel()
  expect(await work.isLost()).toBe(false)
  // The server has refused it.
  delayed.soon()
  // The amount is still 2500, which no longer counted as unsaved. `soon` has to change that, or
  // `isLost` would say false without trying to save.
  save.mockRejectedValueOnce(new Error('No room'))
  expect(await work.isLost()).toBe(true)
})

test('clearing out old drafts spares one that is written anew meanwhile', async () => {
  const { clock, platform, open, draft } = drafts()
  const box = open()
  for (const key of ['1:a', '1:b']) await box.save(key, draft('old'))
  await clock.move(25 * 3_600_000)
  const disk = platform.boxes.open('smart_sale_drafts')
  const drop = disk.delete
  // Puts a new `1:b` on the disk while `1:a` is being deleted. Had `dropExpired` read all drafts
  // beforehand, it would take `1:b` for the old one and delete it.
  disk.delete = async (key) => {
    if (key === '1:a') await box.save('1:b', draft('new'))
    await drop(key)
  }
  await box.dropExpired()
  expect((await box.withPrefix('1:')).map(({ note }) => note)).toEqual(['new'])
})
