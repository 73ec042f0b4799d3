/*
 * Draws a page described by the server, either as a home page fed by the dashboard or as a plain
 * page with a period of its own. Both spread the surrounding screen value into a new context,
 * adding the dashboard (or its absence), the chosen period, today and a strip for choosing the
 * period, so that the nodes below agree on them. Sections then draws the children, slice by slice,
 * and sets the floating button apart from them. The home page's period is a HomePeriod, followed
 * by an effect for as long as the page is mounted.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, startTransition, useEffect, useMemo, useState } from 'react'
import { RangeStrip } from '#classic/kit/dates/RangeStrip.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { HeadedScroll } from '#kit/layout/HeadedScroll.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { useToday } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import { HomePeriod } from '#unopened/homes/server-screens/HomePeriod.ts'
import { SDUIMana } from '#unopened/homes/server-screens/SDUIMana.ts'
import { SDUIProvider } from '#unopened/homes/server-screens/SDUIProvider.ts'
import { PeriodChips } from '#unopened/kit/dates/PeriodChips.tsx'
import styles from '../nodes.module.css'
import { SDUIContext, useScreen } from '../SDUIContext.ts'
import { FailureStrip } from '../SDUIManaPatti.tsx'
import { type NodeProps, SDUINode, SDUINodes } from '../SDUIRenderer.tsx'
import { useNextTry } from '../useNodeData.ts'
import { isOn, textIn } from './propsOf.ts'

/** A whole page, and the period of its figures. */
export const SDUIScaffoldWidget = ({ node }: NodeProps) =>
  isOn(node, 'home_screen') ? <HomePage node={node} /> : <PlainPage node={node} />

/** More than a phone shows. */
const FIRST = 12

const isFab = ({ type }: NodeProps['node']) => type === 'fab'

const PlainPage = observer(function PlainPage({ node }: NodeProps) {
  const provider = useApp().get(SDUIProvider)
  const screen = useScreen()
  // Held in the component alone, so a page that is mounted anew begins with yesterday again.
  const [period, choose] = useState('yesterday')
  const today = useToday()
  // Memoised because a fresh object on each render would redraw every reader of the context. With
  // `dashboard` undefined, a summary card below turns to its own `api`.
  const context = useMemo(
    () => ({
      ...screen,
      dashboard: undefined,
      dateFilter: period,
      today,
      // A function rather than an element, since the filter node that calls it brings its own
      // options. The choice lands in this page's state and returns to the nodes as `dateFilter`.
      strip: (options?: readonly string[]) => <PeriodChips options={options} value={period} onPick={choose} />,
    }),
    [screen, period, today],
  )
  // Without a title there is no bar at the top, and so no back button from here either.
  const title = textIn(node, 'title')
  return (
    <SDUIContext value={context}>
      <Sections
        node={node}
        top={title !== undefined && <CustomAppBar title={title} onBack={screen.onBack} />}
        onRefresh={isOn(node, 'pull_to_refresh') ? () => provider.load(true) : undefined}
      />
    </SDUIContext>
  )
})

/** Its figures are those of the older homes, for the chosen shop. */
const HomePage = observer(function HomePage({ node }: NodeProps) {
  const app = useApp()
  const dashboard = app.get(DashboardProvider)
  const screen = useScreen()
  const period = useLeadingPeriod()
  const { option, today } = period
  // Passes a failure on only when it reads as serverUnavailable; with no failure, or one of
  // another kind, the callback returns something falsy. Whatever the kind, the strip above the
  // sections offers the same load by hand.
  useNextTry(
    () =>
      dashboard.failure && SDUIMana.fromResponse(dashboard.failure)?.kind === 'serverUnavailable' && dashboard.failure,
    dashboard.loadDashboard,
  )
  // `option` and `today` are listed beside `period` because the HomePeriod stays the same object
  // when its fields change. With `period` alone, the nodes would keep the old dateFilter after a
  // pick.
  const context = useMemo(
    () => ({
      ...screen,
      dashboard,
      dateFilter: option,
      today,
      strip: (options?: readonly string[]) => <HomeStrip period={period} options={options} />,
    }),
    [screen, dashboard, period, option, today],
  )
  // Refreshing is always on here; unlike the plain page, this one doesn't ask for
  // `pull_to_refresh`.
  return (
    <SDUIContext value={context}>
      <Sections
        node={node}
        lead={
          dashboard.failure && (
            <FailureStrip mana={SDUIMana.fromResponse(dashboard.failure)} onRetry={dashboard.loadDashboard} />
          )
        }
        onRefresh={dashboard.loadDashboard}
      />
    </SDUIContext>
  )
})

/** Leads the dashboard for as long as this is shown. Without `option` the page itself chooses. */
export function useLeadingPeriod(option?: string, isNeeded = true): HomePeriod {
  const app = useApp()
  // A change of this flag runs the effect below again: what `follow` returned serves as its
  // cleanup, then following starts anew with the new flag. When `isNeeded` is false nothing is
  // followed, but the caller still gets a period to read.
  const isOnTop = useIsOnTop()
  const today = useToday()
  // Another `option` makes a new period, and what was chosen in the old one goes with it.
  const period = useMemo(() => new HomePeriod(app, option), [app, option])
  // `void` drops the result, as React would take anything returned from an effect for its cleanup.
  useEffect(() => void app.get(ShopSelectionProvider).ensureLoaded(), [app])
  // biome-ignore lint/correctness/useExhaustiveDependencies: a phone that lay open overnight has another yesterday
  useEffect(() => (isNeeded ? period.follow(isOnTop) : undefined), [period, isOnTop, isNeeded, today])
  return period
}

interface HomeStripProps {
  period: HomePeriod
  options: readonly string[] | undefined
}

const HomeStrip = observer(function HomeStrip({ period, options }: HomeStripProps) {
  // `choose` and `pick` are handed on as bare callbacks, so they must work without their object.
  // The range strip appears only while there is a range to name, and its "All" clears the picked
  // day by picking undefined.
  const { option, range, day, choose, pick } = period
  return (
    <div>
      <PeriodChips options={options} value={option} onPick={choose} />
      {range && (
        <RangeStrip
          isPast
          rangeLabel={range}
          selectedDate={day}
          onDateTapped={pick}
          hasData={() => false}
          all={{ label: 'All', onTap: () => pick(undefined) }}
        />
      )}
    </div>
  )
})

/** What fills the screen stands at once; the rest of a long page follows in pieces that hold up no finger. */
function useGrowing(length: number): number {
  const [count, setCount] = useState(FIRST)
  useEffect(() => {
    // For 30 sections the count goes 12, 24, 36 and stops; `slice` doesn't mind the surplus. It
    // never shrinks, so a list that gets shorter and then longer again is shown at once up to the
    // count already reached.
    if (count < length) startTransition(() => setCount(count + FIRST))
  }, [count, length])
  return count
}

interface SectionsProps extends NodeProps {
  top?: ReactNode
  lead?: ReactNode
  onRefresh: (() => Promise<unknown>) | undefined
}

const Sections = observer(function Sections({ node, top, lead, onRefresh }: SectionsProps) {
  const { isVisible } = useApp().get(SDUIProvider)
  // Of several visible buttons the last one wins. It is drawn beside the scrolled content, not in
  // it.
  const fab = node.children.findLast((child) => isFab(child) && isVisible(child))
  // Drops every button, the hidden and the outvoted ones too, so none turns up among the sections.
  const sections = node.children.filter((child) => !isFab(child))
  const count = useGrowing(sections.length)
  const content = (
    <div className={`${shared.stack12} ${styles.page}`} data-fab={fab && ''}>
      {lead}
      <SDUINodes nodes={sections.slice(0, count)} />
    </div>
  )
  // With `onRefresh` the content brings its own scroller, and `ownScroll` tells the Page so. Both
  // ways carry the same content.
  return (
    <Page top={top} ownScroll={onRefresh !== undefined} testId="server-screen">
      {onRefresh ? (
        <HeadedScroll head={false} testId="server-screen" onRefresh={onRefresh}>
          {content}
        </HeadedScroll>
      ) : (
        content
      )}
      {fab && <SDUINode node={fab} />}
    </Page>
  )
})
