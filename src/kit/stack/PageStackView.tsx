import { observer } from 'mobx-react-lite'
import { type ReactNode, Suspense, useEffect, useRef, useState } from 'react'
import { BackSteps } from './BackSteps.ts'
import { layerView } from './layerView.ts'
import { pageStack } from './PageStack.ts'
import { SnackPlace } from './SnackPlace.tsx'
import type { StackEntry } from './StackEntry.ts'

interface Props {
  /** Of the page below. When it changes, everything above it closes. */
  path: string
  /** The line was lost before the very first layer could be shown. It has closed, and may be opened again. */
  onNotOpened?: () => void
  /** Stands over whatever is open, and can be tapped there: the topmost layer draws it, so it is drawn anew with each. */
  above?: ReactNode
  children: ReactNode
}

/** The page of the current path, and over it all that has been opened. It stands once, around the whole app. */
export const PageStackView = observer(function PageStackView({ path, onNotOpened, above, children }: Props) {
  useEffect(() => {
    const steps = new BackSteps({ back: pageStack.back, left: pageStack.closeAll })
    pageStack.steps = steps
    // Something may be open already.
    void steps.keep(pageStack.depth)
    return () => {
      pageStack.steps = undefined
      steps.stop()
    }
  }, [])

  const before = useRef(path)
  useEffect(() => {
    if (before.current !== path) pageStack.closeAll()
    before.current = path
  }, [path])

  const top = pageStack.open.at(-1)
  const LayerView = useLayerView(top, onNotOpened)
  return (
    <>
      {children}
      {!top && <SnackPlace />}
      {!top && above}
      {!top && pageStack.over}
      <Suspense>
        {LayerView &&
          pageStack.entries.map((entry) => (
            <LayerView key={entry.id} entry={entry} isTop={entry === top} above={above} />
          ))}
      </Suspense>
    </>
  )
})

function useLayerView(top: StackEntry | undefined, onLost?: () => void) {
  const [, setCome] = useState(false)
  const view = layerView.file?.default
  // biome-ignore lint/correctness/useExhaustiveDependencies: one try for each opening
  useEffect(() => {
    if (!top || view) return
    layerView.load().then(
      () => setCome(true),
      () => {
        pageStack.closeAll()
        onLost?.()
      },
    )
  }, [top])
  return view
}
