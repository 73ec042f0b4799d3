/*
 * Turns an address into one the app can open: paths with an id are settled first, known places
 * then pass with their query, and moved ones are looked up before `/home` catches the rest.
 */
import { idLike } from '#core/ids/uuid.ts'
import { isPlace, pathOf } from './routes.ts'

const MOVED = new Map([
  ['/shops/new', '/v2/dukan-jodo'],
  ['/staff', '/v2/team'],
  ['/staff/new', '/v2/team'],
])
const SALES = new Set(['/sales/history', '/sales/list', '/sales/pending', '/sales/entry'])

/** Leads every address, old or unknown, to a place that exists. Links and notifications go through it alike. */
export function guardMapping(location: string | undefined): string {
  const wanted = (location ?? '').trim()
  const path = pathOf(wanted)
  // `pathOf` has to answer a prefix of `wanted`, as its length marks where the query starts.
  const query = new URLSearchParams(wanted.slice(path.length))
  if (path === '/chat') return homeWith('group', query.get('group'))
  if (SALES.has(path)) return homeWith('record', query.get('focus'))
  if (path.startsWith('/vendors/')) return idLike(path.slice('/vendors/'.length)) ? path : '/home'
  if (isPlace(path)) return wanted
  return MOVED.get(path) ?? '/home'
}

const homeWith = (name: string, id: string | null) => (idLike(id) ? `/home?${name}=${id}` : '/home')
