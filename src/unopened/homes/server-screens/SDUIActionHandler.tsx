/*
 * Carries out the actions that the server attaches to the nodes of its screens. A raw property
 * becomes an action through `actionIn`, `tap` wraps it for a button, and `handle` sends it on by
 * its type: to a route, a call to the server, a sheet, a dialog, a reload or the sign-out. A sheet
 * draws server nodes again, under a context that lets them close it. Sheets are looked up by id in
 * `SDUIProvider`, both on opening and while drawn.
 */
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { asNumber, asText } from '#core/json/convert.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { askToSignOut } from '#features/people/settings/screens.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snack } from '#kit/stack/snack.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { openRoute } from '#unopened/homes/chat-first/screens.ts'
import { readAction, type SDUIAction } from './ScreenDocument.ts'
import { SDUIContext } from './SDUIContext.ts'
import { SDUIDataFetcher } from './SDUIDataFetcher.ts'
import { SDUIMana } from './SDUIMana.ts'
import { SDUIProvider } from './SDUIProvider.ts'
import { SDUINodes } from './SDUIRenderer.tsx'
import { wordOf } from './wordOf.ts'

/**
 * The outer two bound where a sheet may start; the middle one is for a sheet that names no height.
 */
const [LOWEST, USUAL, HIGHEST] = [0.3, 0.6, 0.95]

/** Does what the server has put behind a tap. */
export class SDUIActionHandler extends InApp {
  /** For a button, which waits until it is done. undefined: nothing happens there. */
  tap = (action: SDUIAction | undefined, itemData?: JsonObject) => action && (() => this.handle(action, itemData))

  /**
   * Each branch returns what it started, so a button can wait for it. An unknown type, or a call
   * without `api`, ends quietly with undefined.
   */
  async handle({ type, route = '', api, sheet, args }: SDUIAction, itemData?: JsonObject): Promise<unknown> {
    const app = this.app
    if (type === 'navigate') return this.#navigate(route, itemData)
    if (type === 'api_call') return api ? this.#call(api) : undefined
    if (type === 'bottom_sheet') return openServerSheet(app, sheet)
    if (type === 'modal') return tell(asText(args.title) ?? '', asText(args.message) ?? '')
    if (type === 'refresh') return app.get(SDUIProvider).load(true)
    if (type === 'logout') return askToSignOut(app)
    return type === 'back' ? pageStack.back() : undefined
  }

  /** What leads out of the app is known before a row's own words come in. */
  #navigate(route: string, itemData: JsonObject | undefined) {
    // Tested on the raw route, so a row's value can't turn a route of the app into an outside
    // link. Such a link is opened as it stands, its placeholders unfilled.
    if (/^(?:tel:|http)/.test(route)) return this.app.platform.links.open(route)
    // With `{ id: 'a7' }`, `/shops/{id}` becomes `/shops/a7`. A key that the row itself lacks, or
    // whose text is empty, leaves its placeholder standing.
    const filled = itemData
      ? route.replace(/\{(\w+)\}/g, (name, key) => (Object.hasOwn(itemData, key) && asText(itemData[key])) || name)
      : route
    return filled ? openRoute(this.app, filled) : undefined
  }

  async #call(api: string) {
    const app = this.app
    // Taken before the request: if the session has changed by the time the answer comes, nothing
    // is told to whoever is there now.
    const isCurrent = app.session.sameAsNow()
    snack(wordOf(app, 'common.processing'), { ms: 1000, look: 'older' })
    const answer = await app.get(SDUIDataFetcher).call(api)
    if (!isCurrent()) return
    if (answer.success) return SnackbarHelper.showSuccess('Done!', 2000)
    const bhasha = app.get(Bhasha)
    const { notKnownYet, notSavedNoNetwork } = bhasha.of(formTexts)
    // The order matters: first what never arrived and so can't have been done, then what is
    // uncertain, and only then a plain refusal.
    if (!answer.mayHaveArrived) return SnackbarHelper.showError(notSavedNoNetwork, 3000)
    // Unless the server has refused it, it may be done all the same, and nobody tries again by himself.
    if (!isRefusal(answer.statusCode)) return SnackbarHelper.showWarning(notKnownYet, 5000)
    // A reason that `SDUIMana` can word for this role comes first, the general failure text
    // otherwise.
    const { role } = app.get(SDUIProvider)
    const why = SDUIMana.fromResponse(answer)?.message(role, app.get(ServerClock).now())
    SnackbarHelper.showError(why ?? `Error: ${failureText(bhasha, answer)}`, 3000)
  }
}

export function useActions(): SDUIActionHandler {
  const app = useApp()
  // The same handler across renders, for as long as the app object is the same.
  return useMemo(() => new SDUIActionHandler(app), [app])
}

/** One that stands among a node's properties. What can't be read does nothing. */
export function actionIn(value: unknown): SDUIAction | undefined {
  try {
    return isJsonObject(value) ? readAction(new JsonFields(value)) : undefined
  } catch {
    // `readAction` may throw on a malformed action; caught here, it costs one tap and not the
    // drawing of the node.
    return undefined
  }
}

async function openServerSheet(app: App, id: string | undefined): Promise<void> {
  const sheet = id === undefined ? undefined : app.get(SDUIProvider).sheet(id)
  if (id === undefined || !sheet) return
  // `snap_points` may be a single value or a list; wrapping and flattening takes both, and only
  // the first counts.
  const [first] = [sheet.props.snap_points].flat()
  const start = Math.min(Math.max(asNumber(first) ?? USUAL, LOWEST), HIGHEST)
  // The clamp keeps these ascending and the set drops doubles: 0.1 becomes 0.3, which gives [0.3,
  // 0.95] and index 0, while 0.6 gives three heights and index 1.
  const heights = [...new Set([LOWEST, start, HIGHEST])]
  await showSheet((close) => <ServerSheet id={id} close={close} />, {
    heights,
    start: heights.indexOf(start),
    label: asText(sheet.props.title),
  })
}

const ServerSheet = observer(function ServerSheet({ id, close }: { id: string; close: () => void }) {
  // Looked up anew on each drawing, so the sheet is empty, not broken, if the id is gone by then.
  const sheet = useApp().get(SDUIProvider).sheet(id)
  // Kept between renders, since a new object would redraw everything that reads the context.
  const context = useMemo(() => ({ close: () => close() }), [close])
  const title = asText(sheet?.props.title)
  return (
    <SDUIContext value={context}>
      {title !== undefined && <SheetHead title={title} />}
      <div className={shared.stack12}>
        <SDUINodes nodes={sheet?.children ?? []} />
      </div>
    </SDUIContext>
  )
})
