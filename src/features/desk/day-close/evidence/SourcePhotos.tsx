import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import { V2Bubble } from '#kit/chat/bubble/V2Bubble.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { MoreButton } from '#kit/layout/LoadView.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { momentWithinSentence } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { amountLines, amountsOfNight } from '../dayAmounts.ts'
import { StepText } from '../StepText.tsx'
import { closedAmountTexts } from '../texts/index.ts'
import type { EvidenceState } from './EvidenceState.ts'
import styles from './SourcePhotos.module.css'
import { evidenceTexts } from './texts/index.ts'

const ROW_PX = 300

interface Props {
  state: EvidenceState
  userId: string
  onPick: (messageId: string) => void
}

/** The user's photos of the group, to choose one. Like the chat, it begins at the newest. */
export const SourcePhotos = observer(function SourcePhotos({ state, userId, onPick }: Props) {
  const { title } = useTexts(daySourceTexts)
  const { whichPhoto, olderPhotos } = useTexts(evidenceTexts)
  const amounts = useTexts(closedAmountTexts)
  const dates = useTexts(dateTexts)
  const now = useApp().get(ServerClock).now()
  const { photos, older } = state
  const list = useRef<VirtualizerHandle>(null)
  // What comes later moves nothing.
  // biome-ignore lint/correctness/useExhaustiveDependencies: as above
  useEffect(() => void list.current?.scrollToIndex(photos.length - 1, { align: 'end' }), [])
  // Set for good, the list would jump by a row when a photo comes at its end.
  const first = photos[0]?.id
  const firstBefore = useRef(first)
  const isLonger = first !== firstBefore.current
  useEffect(() => {
    firstBefore.current = first
  }, [first])
  return (
    <>
      <SheetHead title={title}>
        <StepText
          plain={whichPhoto}
          figures={amountLines(amounts, state.receipt ? amountsOfNight(state.receipt.formValues) : {})}
        />
      </SheetHead>
      {older && <MoreButton of={older} label={olderPhotos} testId="close-older-photos" />}
      {/* Older ones come above those that he is looking at. */}
      <Virtualizer shift={isLonger} ref={list} item={TappableRow} itemSize={ROW_PX}>
        {photos.map((photo) => (
          <div key={photo.id} className={styles.row}>
            <OwnPhoto photo={photo} userId={userId} />
            {/* Over the message: it may hold buttons of its own. */}
            <Tap
              aria-label={`${photo.body} ${momentWithinSentence(dates, photo.createdAt, now)}`.trim()}
              testId={`close-source-photo-${photo.id}`}
              onTap={() => onPick(photo.id)}
            />
          </div>
        ))}
      </Virtualizer>
    </>
  )
})

/** As it stands in the chat, but nothing in it can be tapped. */
export const OwnPhoto = ({ photo, userId }: { photo: ChatMessage; userId: string }) => (
  <div className={styles.photo} inert>
    <V2Bubble message={photo} myUserId={userId} />
  </div>
)
