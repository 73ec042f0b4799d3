import type { Hono } from 'hono'
import type { World } from './World.ts'

/**
 * One subject of the API. Every `*.area.ts` in this folder or below is found by itself; there is no list.
 *
 * ```ts
 * // backend/cash/requests.area.ts
 * class CashRequests {                       // what the server holds; made anew by every reset
 *   readonly all: CashRequest[]
 *   constructor(world: World) { this.all = demoRequests(world) }
 * }
 * export default area((api, world) => {
 *   const requests = world.get(CashRequests)
 *   api.get('/api/finance/cash/requests', (c) => {
 *     const me = world.who(c)                                        // or 401, 403
 *     return done({ requests: requests.all.filter((r) => r.tenantId === me.tenantId) })
 *   })
 *   api.post('/standin/cash', async (c) => …)                        // a switch is a call like any other
 *   world.onSocket('/cash/ws', (socket) => socket.send({ type: 'hello' }))
 *   world.shows('cash_requests', () => requests.all)                 // a key of GET /standin/world
 * })
 * ```
 *
 * - `Refusal`, `refuse`, `mayOnly`, `fieldsOf` and `done` lie in `answers.ts`; people, shops and sessions in `people/` and `shops/`.
 * - Times come from `world.clock`, days count back from `businessToday(world.clock.now())`, ids and chance of the demo
 *   world come from `demo.ts`: so it is the same at every start.
 * - A test takes `new World({ clock })` from `#backend/World.ts`, and speaks to it through its `fetch` and `sockets`, or `testPhone`.
 * - Nothing here but `server.ts`, `standin.ts` and `filesOnDisk.ts` imports `node:` modules: tests in a browser use the World too.
 */
export type Area = (api: Hono, world: World) => void

export const area = (register: Area): Area => register
