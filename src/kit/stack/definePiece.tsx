import type { FunctionComponent } from 'react'
import { CatchFaults } from './CatchFaults.tsx'
import { Loaded } from './Door.ts'
import { LoadedView, useLoaded } from './LoadedView.tsx'

/**
 * A part that another feature shows inside its own screen, loaded when it is first shown:
 * `definePiece<Props>(() => import(`./V2ShuruatCard.tsx`))`. Until it is there, or when it can't be had, its place is empty.
 */
export function definePiece<Props extends object>(
  fetch: () => Promise<{ default: FunctionComponent<Props> }>,
): FunctionComponent<Props> {
  const view = new Loaded(fetch)
  return (props) => <Piece view={view} props={props} />
}

/** The same for what somebody has come for, such as a workspace: it says that it is coming, or can't be had. */
export function defineBody<Props extends object>(
  fetch: () => Promise<{ default: FunctionComponent<Props> }>,
): FunctionComponent<Props> {
  const view = new Loaded(fetch)
  return (props) => <LoadedView view={view} props={props} isPart />
}

function Piece<Props extends object>({ view, props }: { view: Loaded<Props>; props: Props }) {
  const { View } = useLoaded(view)
  return View ? (
    <CatchFaults fallback={() => null}>
      <View {...props} />
    </CatchFaults>
  ) : null
}
