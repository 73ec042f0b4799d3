import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef } from 'react'
import { BackSteps } from './BackSteps.ts'
import { LayerView } from './LayerView.tsx'
import { pageStack } from './PageStack.ts'
import { SnackPlace } from './SnackPlace.tsx'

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
      {pageStack.entries.map((entry) => (
        <LayerView key={entry.id} entry={entry} isTop={entry === top} />
      ))}
    </>
  )
})
