/*
 * Finds the screen for an address and the input that screen starts with. `routeOf` separates path
 * and query, walks `ROUTES` in order and returns the first match; its result lacks the `extras`
 * that a route's `input` also needs. `isPlace` asks the shorter list `PLACES`, so addresses such
 * as `/splash` open but are no places.
 */
import { callAddress } from '#features/chat/calls/screens.ts'
import type { HomeLinks } from '#features/home/HomeLinks.ts'
import { homeScreen } from '#features/home/screens.ts'
import { bankScreen } from '#features/money/banks/screens.ts'
import { cashHandoverScreen } from '#features/money/cash/screens.ts'
import { depositHistoryScreen } from '#features/money/deposits/screens.ts'
import { godamScreen, supplierScreen } from '#features/money/suppliers/screens.ts'
import { loginScreen } from '#features/people/login/screens.ts'
import { addShopScreen } from '#features/people/shops/screens.ts'
import { teamScreen } from '#features/people/team/screens.ts'
import { appWebScreen } from '#features/web/screens.ts'
import type { Door } from '#kit/stack/Door.ts'
import { Loaded } from '#kit/stack/Door.ts'
import { SplashScreen } from './SplashScreen.tsx'

/** What an address says, and what came beside it. */
interface Opened {
  readonly query: URLSearchParams
  /** The part of the path in the place of ":id". */
  readonly id: string
  readonly extras: Readonly<Record<string, unknown>>
}

interface Route {
  /** May end in "/:id". */
  readonly path: string
  readonly screen: Loaded<object>
  readonly input: (opened: Opened) => object
}

/** What a page answers is for those who open it by its door. */
type Screen<Input, Result> = Pick<Door<Input, Result>, 'screen'>

/**
 * Ties `input` to what the screen expects. This is the one point where the compiler compares the
 * two, since the cast below drops the types so that all routes fit one list.
 */
function page<Input extends object, Result>(
  path: string,
  { screen }: Screen<Input, Result>,
  input: (opened: Opened) => Input,
): Route {
  return { path, screen: screen as unknown as Loaded<object>, input }
}

const nothing = () => ({})
/**
 * `get` gives null for a missing parameter, which becomes undefined here; an empty one, as in
 * `?tab=`, stays an empty string.
 */
const homeLinks = ({ query, extras }: Opened): HomeLinks => ({
  group: query.get('group') ?? undefined,
  record: query.get('record') ?? undefined,
  tab: query.get('tab') ?? undefined,
  visit: extras,
})

/**
 * Extras are of unknown type, so each is tested before use: a `video` of 'true' as text counts as
 * false.
 */
const callOf = ({ extras }: Opened) => ({
  calleeId: typeof extras.calleeId === 'string' ? extras.calleeId : undefined,
  peerName: typeof extras.peerName === 'string' ? extras.peerName : '',
  video: extras.video === true,
  incoming: extras.incoming === true,
})

const splash = new Loaded(async () => ({ default: SplashScreen }))
// The component is already here through the import, so the view is set without waiting for a load.
splash.view = SplashScreen

/** Where links and notifications may lead. Who may come there says `core/access/permissions.ts`. */
const PLACES: readonly Route[] = [
  page('/home', homeScreen, homeLinks),
  page('/v2/home', homeScreen, homeLinks),
  page('/v2/deposits', depositHistoryScreen, ({ query }) => ({ shopId: query.get('shop') ?? '' })),
  page('/v2/dukan-jodo', addShopScreen, nothing),
  page('/v2/team', teamScreen, nothing),
  page('/finance/requests', cashHandoverScreen, nothing),
  page('/finance/approvals', cashHandoverScreen, nothing),
  page('/vendors', godamScreen, nothing),
  page('/vendors/:id', supplierScreen, ({ id }) => ({ id })),
  page('/bank-accounts', bankScreen, nothing),
]

/** All addresses that can be opened. To those that are no places the app goes by itself. */
const ROUTES: readonly Route[] = [
  ...PLACES,
  page('/splash', { screen: splash }, nothing),
  page('/v2/login', loginScreen, nothing),
  page('/app-web', appWebScreen, ({ query }) => ({ path: query.get('p') ?? '' })),
  page('/team-calls/in-call', callAddress, callOf),
]

export const pathOf = (location: string): string => location.split('?', 1)[0]!

/**
 * Expects a path without its query: '/home?tab=stock' would match nothing.
 */
export const isPlace = (path: string): boolean => PLACES.some((route) => route.path === path)

export function routeOf(location: string): (Omit<Opened, 'extras'> & { route: Route }) | undefined {
  const path = pathOf(location)
  const query = new URLSearchParams(location.slice(path.length))
  for (const route of ROUTES) {
    if (route.path === path) return { route, query, id: '' }
    // For '/vendors/42' the start is '/vendors/' and the id '42'. A route without ':id' keeps its
    // whole path as start, which the next line uses to pass over it. '/vendors/' and
    // '/vendors/4/2' match nothing either.
    const [start, id] = [route.path.replace(/:id$/, ''), path.slice(route.path.length - ':id'.length)]
    if (start !== route.path && path.startsWith(start) && id && !id.includes('/')) return { route, query, id }
  }
  return undefined
}
