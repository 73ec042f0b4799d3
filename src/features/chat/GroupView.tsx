/*
 * Lays out an opened group as a page and gives its state to everything inside through context, so
 * the header, the timeline and the composer take no group as a prop. A panel, when the state has
 * one, is shown along with the timeline and takes over the way back.
 */
import { observer } from 'mobx-react-lite'
import { SaleChatBackdrop } from '#kit/chat/cards/SaleChatBackdrop.tsx'
import { SaleChatTheme } from '#kit/chat/SaleChatTheme.ts'
import { Page } from '#kit/layout/Page.tsx'
import { useBack } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { GroupHeader } from './GroupHeader.tsx'
import { GroupTimeline } from './GroupTimeline.tsx'
import styles from './GroupView.module.css'
import type { OpenedGroup } from './screens.ts'
import { GroupContext, useOpenedGroup } from './useGroup.ts'
import { ComposerArea } from './writing/ComposerArea.tsx'

interface Props {
  opened: OpenedGroup
  onBack?: () => void
}

/** The header, the messages, and below them what one writes with. */
export const GroupView = observer(function GroupView({ opened, onBack }: Props) {
  const state = useOpenedGroup(opened)
  const { style, colours } = useApp().get(SaleChatTheme)
  const { panel } = state
  // Going back leaves an open panel first, and the header's button does the same. Without a panel
  // the button falls to `onBack`, which may itself be missing.
  useBack(panel?.leave)
  return (
    <GroupContext value={state}>
      <Page
        top={
          <div style={colours}>
            <GroupHeader onBack={panel?.leave ?? onBack} />
          </div>
        }
        bottom={
          <div style={colours}>
            <ComposerArea />
          </div>
        }
        look="v2"
        ownScroll
      >
        <SaleChatBackdrop style={style}>
          <GroupTimeline />
          {panel && <div className={styles.panel}>{panel.view}</div>}
        </SaleChatBackdrop>
      </Page>
    </GroupContext>
  )
})
