/*
 * Lets the user pick the group that gets what was shared. The payload stands at the top, the
 * search field writes into ShareToState, and Groups draws the sections computed from it. The
 * screen ends through close in one of two ways: with the tapped group, or with 'given up'. It
 * sends nothing itself.
 */
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useState } from 'react'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import type { SharedPayload } from '#data/chat/share-in/SharedPayload.ts'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { SendIcon } from '#kit/icons.ts'
import { LoadFailed } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Incoming } from './Incoming.tsx'
import { NotComing } from './NotComing.tsx'
import { ShareAvatar } from './ShareAvatar.tsx'
import styles from './ShareToScreen.module.css'
import { ShareToState } from './ShareToState.ts'
import { shareInTexts } from './texts/index.ts'

/**
 * The second argument is what close can hand back; 'given up' tells a return without a choice from
 * a picked group.
 */
type Props = ScreenProps<{ payload: SharedPayload }, ChatGroup | 'given up'>

/** What another app has shared, and the groups to which it can go. */
export default observer(function ShareToScreen({ payload, close }: Props) {
  const app = useApp()
  const [state] = useState(() => new ShareToState(app))
  // void makes the effect return nothing; React would take the promise for a cleanup.
  useEffect(() => void state.load(), [state])
  // Stays the same function while close does. The page's back button and useBack share it, so both
  // ways give the same answer.
  const giveUp = useCallback(() => close('given up'), [close])
  useBack(giveUp)
  const t = useTexts(chatTexts)
  const { clearSearch } = useTexts(commonTexts)
  const { fromElsewhere } = useTexts(shareInTexts)
  const { acceptedFiles, text } = payload
  return (
    <V2Page title={t.sendFiles(acceptedFiles.length)} onBack={giveUp} backTestId="share-back">
      <div className={styles.page}>
        <Incoming files={acceptedFiles} text={text} from={fromElsewhere} />
        <NotComing payload={payload} />
        <div className={styles.search}>
          <V2SearchField
            hint={t.findChat}
            clearLabel={clearSearch}
            value={state.search}
            onChange={state.type}
            testId="share-search"
          />
        </div>
        <Groups state={state} onPick={close} />
      </div>
    </V2Page>
  )
})

const Groups = observer(function Groups({
  state,
  onPick,
}: {
  state: ShareToState
  /**
   * Gets close itself, so a tap on a row ends the screen with that group.
   */
  onPick: (group: ChatGroup) => void
}) {
  const t = useTexts(chatTexts)
  // Loading and failure are asked first, so that 'no chat found' appears only when neither holds.
  // Both are false once there are groups, which keeps the list on screen during a later refresh.
  const { isLoading, hasFailed, sections } = state
  if (isLoading) return <Waiting />
  if (hasFailed) return <LoadFailed retryTestId="share-retry" onRetry={state.load} />
  // Reached by a search without a match as well as by a store without groups.
  if (sections.length === 0) return <StateView kind="noResults" text={t.noChatFound} testId="share-none" />
  return sections.map(({ shopId, title, groups }) => (
    <section key={shopId}>
      {title && (
        <h2 className={styles.shop} data-testid={`share-dukaan-${shopId}`}>
          {title}
        </h2>
      )}
      {groups.map((group) => (
        <Row
          key={group.id}
          lead={<ShareAvatar id={group.id} name={group.name} />}
          title={<span data-lines="1">{group.name}</span>}
          sub={group.kind === 'dm' ? t.directChat : t.group}
          trail={<SendIcon className={styles.send} width={22} />}
          testId={`share-group-${group.id}`}
          onTap={() => onPick(group)}
        />
      ))}
    </section>
  ))
})
