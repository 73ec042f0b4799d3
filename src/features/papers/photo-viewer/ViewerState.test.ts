/*
 * Checks that the search for older photos goes on until the front of the list changes, and that
 * the seen photo stays the same while its place moves.
 */
import { observable, runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import type { GalleryPhoto } from '#data/chat/chat/gallery.ts'
import { ViewerState } from './ViewerState.ts'

const photo = (id: string) => ({ message: { id }, attachment: { mediaId: id, url: id } }) as unknown as GalleryPhoto

test('older photos are looked for over messages without any, also while a new one arrives', async () => {
  const photos = observable.box([photo('c'), photo('d')], { deep: false })
  const change = (...ids: string[]) => runInAction(() => photos.set(ids.map(photo)))
  // The first page only adds at the end and the second brings nothing, so `c` is still the oldest
  // and the search goes on. The third puts `b` in front: three calls, and `c` now stands at 1.
  const pages = [() => change('c', 'd', 'e'), () => {}, () => change('b', 'c', 'd', 'e')]
  let asked = 0
  const state = new ViewerState(testApp().app, {
    photos: () => photos.get(),
    first: photo('c'),
    loadOlder: async () => {
      pages[asked++]?.()
      return asked <= pages.length
    },
  })
  await state.loadOlder()
  expect([asked, state.at, state.chatPhoto?.message.id]).toEqual([3, 1, 'c'])
  // Nothing more: that is heard once for each move.
  await state.loadOlder()
  expect(asked).toBe(4)
})
