import { observer } from 'mobx-react-lite'
import { SaleChatBackdrop } from '#kit/chat/cards/SaleChatBackdrop.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { GroupHeader } from './GroupHeader.tsx'
import { GroupTimeline } from './GroupTimeline.tsx'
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
  return (
    <GroupContext value={state}>
      <Page top={<GroupHeader onBack={onBack} />} bottom={<ComposerArea />} look="v2" ownScroll>
        <SaleChatBackdrop>
          <GroupTimeline />
        </SaleChatBackdrop>
      </Page>
    </GroupContext>
  )
})
