import { observer } from 'mobx-react-lite'
import { SaleChatBackdrop } from '#kit/chat/cards/SaleChatBackdrop.tsx'
import { SaleChatTheme } from '#kit/chat/SaleChatTheme.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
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
  // Beside the list of chats one group takes the place of another, and what both have must not go away between.
  const { state, isThere } = useOpenedGroup(opened, onBack !== undefined)
  const { style, colours } = useApp().get(SaleChatTheme)
  const { panel } = state
  useBack(panel?.leave)
  return (
    <GroupContext value={state}>
      <V2Page
        top={
          <div style={colours}>
            <GroupHeader onBack={panel?.leave ?? onBack} />
          </div>
        }
        bottom={
          isThere && (
            <div style={colours}>
              <ComposerArea />
            </div>
          )
        }
        ownScroll
      >
        <SaleChatBackdrop style={style}>
          {isThere && <GroupTimeline />}
          {panel && <div className={styles.panel}>{panel.view}</div>}
        </SaleChatBackdrop>
      </V2Page>
    </GroupContext>
  )
})
