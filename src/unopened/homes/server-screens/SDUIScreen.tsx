import { observer } from 'mobx-react-lite'
import { useEffect, useMemo } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { WarningIcon } from '#kit/icons.ts'
import { StateView } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { useApp } from '#l10n/useApp.ts'
import { serverNodes } from './nodes/serverNodes.ts'
import { SDUIContext } from './SDUIContext.ts'
import { SDUIProvider } from './SDUIProvider.ts'
import { keysOf, registerNodes, SDUINode } from './SDUIRenderer.tsx'

registerNodes(serverNodes)

interface Input {
  readonly screenId: string
  /** It is shown among others: there is no way back from it. */
  readonly isTab?: boolean
}

/** A page as the server describes it. */
export default observer(function SDUIScreen({ screenId, isTab, close }: ScreenProps<Input>) {
  const provider = useApp().get(SDUIProvider)
  useEffect(() => void provider.ensureLoaded(), [provider])
  const context = useMemo(() => ({ close: () => close(), onBack: isTab ? undefined : () => close() }), [close, isTab])
  const screen = provider.screen(screenId)
  // A change of the document leaves the page in its place, with all that was typed there.
  if (!provider.config) return <Waiting isScreen testId="server-screen-coming" />
  if (!screen) {
    return (
      <Page title={screenId} onBack={context.onBack}>
        <StateView icon={<WarningIcon width={48} />} text={`Screen "${screenId}" not configured`} />
      </Page>
    )
  }
  const root = <SDUINode key={keysOf([screen])[0]} node={screen} />
  return <SDUIContext value={context}>{screen.type === 'scaffold' ? root : <Page>{root}</Page>}</SDUIContext>
})
