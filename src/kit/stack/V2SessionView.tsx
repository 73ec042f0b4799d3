import { observer } from 'mobx-react-lite'
import { type ReactNode, useContext, useEffect, useState } from 'react'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button } from '../controls/Button.tsx'
import { pageStack } from './PageStack.ts'
import { LayerContext } from './useLayer.ts'
import styles from './V2SessionView.module.css'

/**
 * Around all that is opened: it shows one person's data, and is empty and closes as soon as the session is another one
 * than when it was opened.
 */
export const V2SessionView = observer(function V2SessionView({ children }: { children: ReactNode }) {
  const { session } = useApp()
  const layer = useContext(LayerContext)
  const { close } = useTexts(commonTexts)
  const [opened] = useState(session.generation)
  const isCurrent = session.generation === opened
  const leave = () => layer && pageStack.close(layer)
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the session has changed
  useEffect(() => {
    if (!isCurrent) leave()
  }, [isCurrent])
  if (isCurrent) return children
  return (
    <div className={styles.ended}>
      <Button kind="text" label={close} onTap={leave} />
    </div>
  )
})
