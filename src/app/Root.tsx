/*
 * Draws the router's places as a stack of pages, with the session notice and a blocking screen
 * beside it. Root is an observer, so a change of the places, the blocking screen or the expiry
 * flag renders it again. The current place is visible and the others stay mounted but hidden,
 * which keeps what the user left in them. Page then turns a place into a screen: its address gives
 * the route, and the route makes the props from query, id and extras.
 */
import { observer } from 'mobx-react-lite'
import { Activity, type CSSProperties, Suspense } from 'react'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { LoadedView } from '#kit/stack/LoadedView.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { BlockingScreen } from './BlockingScreen.ts'
import { pageWidth } from './pageWidth.ts'
import styles from './Root.module.css'
import { type Place, Router } from './Router.ts'
import { pathOf, routeOf } from './routes.ts'
import { SessionExpiry } from './SessionExpiry.ts'
import { topPieces } from './slots.ts'

const SessionExpiredNotice = definePiece(() => import(`./SessionExpiredNotice.tsx`))

/**
 * Built once when the module loads, so a piece put into topPieces later wouldn't appear.
 */
const above = Object.entries(topPieces).map(([name, Piece]) => <Piece key={name} />)

/** All that is on the screen: the page of the address, those waiting below it, and what may stand above them. */
export const Root = observer(function Root() {
  const app = useApp()
  const { path, places, generation, current } = app.get(Router)
  const { shown: blocked } = app.get(BlockingScreen)
  const expiry = app.get(SessionExpiry)
  // The key holds the path without its query: from /home to /home?tab=stock the page keeps its
  // state. A new generation changes the key, so another session gets freshly mounted pages.
  const pages = places.map((place) => (
    <Activity key={`${generation} ${pathOf(place.location)}`} mode={place === current ? 'visible' : 'hidden'}>
      <Page place={place} />
    </Activity>
  ))
  const tellOffline = () => snack(app.get(Bhasha).of(commonTexts).noInternet, { tone: 'error' })
  return (
    <div style={{ '--page-width': `${pageWidth(path)}px` } as CSSProperties}>
      <PageStackView path={path} onNotOpened={tellOffline} above={above}>
        {pages}
      </PageStackView>
      {expiry.isShown && <SessionExpiredNotice onClose={expiry.close} />}
      <Suspense>{blocked}</Suspense>
    </div>
  )
})

function Page({ place }: { place: Place }) {
  const { back } = useApp().get(Router)
  const opened = routeOf(place.location)
  if (!opened) return null
  const { route, query, id } = opened
  const input = route.input({ query, id, extras: place.extras })
  // A home at depth 0 has nothing below it and gets no onLeave. A home opened over another page,
  // at depth 1 or more, does get it.
  const isLowest = place.depth === 0 && route.path === '/home'
  return (
    <main className={styles.page}>
      <LoadedView view={route.screen} props={{ ...input, close: back }} {...(!isLowest && { onLeave: back })} />
    </main>
  )
}
