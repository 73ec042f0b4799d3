import { observable, runInAction } from 'mobx'
import { expect, test } from 'vitest'
import type { HomeActions } from './HomeActions.ts'
import { LinkFollower } from './LinkFollower.ts'

test('each link is followed once, when enough is known, and again when somebody is led there again', () => {
  const followed: string[] = []
  const groups = observable({ loading: true, error: undefined as string | undefined })
  const home = observable({
    role: '',
    workspaces: [0, 2, 3],
    show: (workspace: number) => followed.push(`${workspace}`),
  })
  const links = new LinkFollower({
    home,
    inbox: { store: { groups } },
    openKnown: async (id: string) => followed.push(id),
    openRecord: async (id: string) => followed.push(`record ${id}`),
  } as unknown as HomeActions)
  const newly = () => followed.splice(0)
  links.start()
  const visit = {}
  links.change({ group: 'a', tab: 'stock', visit })
  expect(newly()).toEqual([])
  runInAction(() => Object.assign(home, { role: 'salesman' }))
  expect(newly()).toEqual(['2'])
  runInAction(() => Object.assign(groups, { loading: false, error: 'offline' }))
  expect(newly()).toEqual([])
  runInAction(() => Object.assign(groups, { error: undefined }))
  expect(newly()).toEqual(['a'])

  links.change({ group: 'a', tab: 'stock', visit })
  runInAction(() => Object.assign(groups, { loading: true }))
  runInAction(() => Object.assign(groups, { loading: false }))
  expect(newly()).toEqual([])
  links.change({ group: 'b', tab: 'stock', visit: {} })
  expect(newly()).toEqual(['b'])
  links.change({ group: 'b', tab: 'stock', visit: {} })
  expect(newly()).toEqual(['2', 'b'])
  links.change({ record: 'r', tab: 'today', visit: {} })
  expect(newly()).toEqual(['record r'])
})
