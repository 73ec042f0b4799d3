import { observer } from 'mobx-react-lite'
import { type FunctionComponent, type ReactNode, useContext, useEffect, useState } from 'react'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button } from './controls/Button.tsx'
import { pageStack } from './stack/PageStack.ts'
import { LayerContext } from './stack/useLayer.ts'
import styles from './V2SessionView.module.css'

interface Props {
  /** `app.session.generation` when the page was opened; that of its first picture unless said. */
  generation?: number
  children: ReactNode
}

/** Around a page that shows one person's data: it is empty and closes as soon as the session is another one. */
export const V2SessionView = observer(function V2SessionView({ generation, children }: Props) {
  const { session } = useApp()
  const layer = useContext(LayerContext)
  const { close } = useTexts(commonTexts)
  const [opened] = useState(generation ?? session.generation)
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

/** The same around a whole screen: `export default inSession(BankForm)`. */
export const inSession =
  <Props extends object>(Screen: FunctionComponent<Props>): FunctionComponent<Props> =>
  (props) => (
    <V2SessionView>
      <Screen {...props} />
    </V2SessionView>
  )
