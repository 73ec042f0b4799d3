/*
 * Runs `guardMapping` on a table of addresses, each beside the place it must lead to. The rows
 * cover missing and blank input, ids that are whole or malformed, queries that are kept, rewritten
 * or dropped, and `/constructor`, a name that plain objects inherit.
 */
import { expect, test } from 'vitest'
import { guardMapping } from './guardMapping.ts'

const ID = '9F1B2C3D-0000-0000-0000-00000000000a'

test.each([
  [undefined, '/home'],
  ['  ', '/home'],
  [' /vendors ', '/vendors'],
  [`/vendors/${ID}?x=1`, `/vendors/${ID}`],
  ['/vendors/abc', '/home'],
  ['/vendors/:id', '/home'],
  [`/vendors/${ID}/x`, '/home'],
  [`/chat?group=${ID}`, `/home?group=${ID}`],
  [`/chat?group=${ID}x`, '/home'],
  ['/chat', '/home'],
  [`/sales/pending?focus=${ID}&x=%`, `/home?record=${ID}`],
  ['/sales/entry', '/home'],
  ['/finance/requests?x=1', '/finance/requests?x=1'],
  ['/home?tab=stock', '/home?tab=stock'],
  ['/app-web?p=/help', '/home'],
  ['/v2/login', '/home'],
  ['/staff/new?x=1', '/v2/team'],
  ['/shops/new', '/v2/dukan-jodo'],
  ['/constructor', '/home'],
  ['/cash-slip', '/home'],
  ['/debug-logs', '/home'],
])('%s leads to %s', (location, place) => {
  expect(guardMapping(location)).toBe(place)
})
