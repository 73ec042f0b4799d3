import { observable, runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { HomeActions } from './HomeActions.ts'
import { LinkFollower } from './LinkFollower.ts'

// The first half lets the missing knowledge arrive bit by bit, the second half changes the links.
test('each link is followed once, when enough is known, and again when somebody is led there again', async () => {
  const followed: string[] = []
  const groups = observable({ loading: true, hasFailed: false })
  // There is no `selected` here, so it reads undefined both when a link comes and when it is
  // followed, and never stops a link.
  const home = observable({
    role: '',
    workspaces: [0, 2, 3],
    show: (workspace: number) => followed.push(`${workspace}`),
  })
  const links = new LinkFollower({
    home,
    inbox: { store: { groups } },
    // No group is known from an earlier list, so 'a' has to wait for the groups to load.
    find: () => undefined,
    openKnown: async (id: string) => followed.push(id),
    openRecord: async (id: string) => followed.push(`record ${id}`),
  } as unknown as HomeActions)
  // The follower also waits one microtask, queued before this one, so its calls are in the list by
  // now. Taking everything out leaves only new entries for the next check.
  const newly = async () => {
    await Promise.resolve()
    return followed.splice(0)
  }
  links.start()
  const visit = {}
  links.change({ group: 'a', tab: 'stock', visit })
  expect(await newly()).toEqual([])
  // The role alone releases the tab; the group still waits, since the groups are loading.
  runInAction(() => Object.assign(home, { role: 'salesman' }))
  expect(await newly()).toEqual(['2'])
  runInAction(() => Object.assign(groups, { loading: false, hasFailed: true }))
  expect(await newly()).toEqual([])
  runInAction(() => Object.assign(groups, { hasFailed: false }))
  expect(await newly()).toEqual(['a'])

  // Same values and same visit: nothing is put in waiting, so even another round of loading
  // follows nothing.
  links.change({ group: 'a', tab: 'stock', visit })
  runInAction(() => Object.assign(groups, { loading: true }))
  runInAction(() => Object.assign(groups, { loading: false }))
  expect(await newly()).toEqual([])
  links.change({ group: 'b', tab: 'stock', visit: {} })
  expect(await newly()).toEqual(['b'])
  // Only the visit is new, so all names wait again: the tab gives '2', then the group 'b'.
  links.change({ group: 'b', tab: 'stock', visit: {} })
  expect(await newly()).toEqual(['2', 'b'])
  // A dialog on top does not hold up the record. The tab 'today' shows nothing, as its workspace
  // is not among 0, 2 and 3.
  const offer = pageStack.add({ as: 'dialog', content: () => null })
  links.change({ record: 'r', tab: 'today', visit: {} })
  expect(await newly()).toEqual(['record r'])
  pageStack.close(offer)
})
