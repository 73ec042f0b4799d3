import { type FunctionComponent, useEffect } from 'react'
import { endAll } from '#core/async/endAll.ts'
import { useApp } from '#l10n/useApp.ts'
import { CatchFaults } from './CatchFaults.tsx'
import { Loaded } from './Door.ts'
import { LoadedView, useLoaded } from './LoadedView.tsx'

const TRY_AGAIN_MS = 15_000

/**
 * A part that another feature shows inside its own screen, loaded when it is first shown:
 * `definePiece<Props>(() => import(`./V2ShuruatCard.tsx`))`. Until it is there, its place is empty.
 */
export function definePiece<Props extends object>(
  fetch: () => Promise<{ default: FunctionComponent<Props> }>,
): FunctionComponent<Props> {
  const view = new Loaded(fetch)
  return (props) => <Piece view={view} props={props} />
}

/** What `defineBody` gives. */
export type Body<Props> = FunctionComponent<Props> & {
  /** Call it early for what will surely be opened next. */
  readonly load: () => Promise<unknown>
}

/** The same for what somebody has come for, such as a workspace: it says that it is coming, or can't be had. */
export function defineBody<Props extends object>(
  fetch: () => Promise<{ default: FunctionComponent<Props> }>,
): Body<Props> {
  const view = new Loaded(fetch)
  const body = (props: Props) => <LoadedView view={view} props={props} isPart />
  return Object.assign(body, { load: () => view.load() })
}

function Piece<Props extends object>({ view, props }: { view: Loaded<Props>; props: Props }) {
  const { connectivity, clock } = useApp().platform
  const { View, failed, load } = useLoaded(view)
  // An empty place has no button that would ask again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once after each failure
  useEffect(() => {
    if (!failed) return
    const again = () => connectivity.kind !== 'none' && load()
    // Many a phone tells nothing of a network that works again.
    return endAll([connectivity.onChange(again), clock.every(TRY_AGAIN_MS, again)])
  }, [failed])
  return View ? (
    <CatchFaults fallback={() => null}>
      <View {...props} />
    </CatchFaults>
  ) : null
}
