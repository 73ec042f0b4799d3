import { observer } from 'mobx-react-lite'
import { lazy, type ReactNode, Suspense, useEffect, useRef } from 'react'
import { BackSteps } from './BackSteps.ts'
import { pageStack } from './PageStack.ts'
import { SnackPlace } from './SnackPlace.tsx'

/** The first page does without it: nothing can be opened before there is something to tap. */
const LayerView = lazy(async () => ({ default: (await import('./LayerView.tsx')).LayerView }))

interface Props {
  /** Of the page below. When it changes, everything above it closes. */
  path: string
  children: ReactNode
}

/** The page of the current path, and over it all that has been opened. It stands once, around the whole app. */
export const PageStackView = observer(function PageStackView({ path, children }: Props) {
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
  return (
    <>
      {children}
      {!top && <SnackPlace />}
      <Suspense>
        {pageStack.entries.map((entry) => (
          <LayerView key={entry.id} entry={entry} isTop={entry === top} />
        ))}
      </Suspense>
    </>
  )
})
