import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import { correctionNoticeTexts } from '#data/desk/corrections/notices/texts/index.ts'
import { NO_EXPENSES } from '#data/desk/day-close/night/NightDraft.ts'
import type { NightExpenseEntry } from '#data/desk/day-close/night/readNightReceipt.ts'
import { daySourceReview } from '#features/desk/corrections/screens.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { BanknotesIcon, GalleryIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { open } from '#kit/stack/open.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { nightReview } from '../night/doors.ts'
import { nightTexts } from '../night/texts/index.ts'
import { type EvidenceInput, EvidenceState, NIGHT_FIGURES, type NightFigure } from './EvidenceState.ts'
import { OwnPhoto, SourcePhotos } from './SourcePhotos.tsx'
import { evidenceTexts } from './texts/index.ts'

const TEST_IDS = { cash_total: 'cash', upi_total: 'upi', expense_total: 'expense' }

interface Props extends EvidenceInput {
  /** The server asks for no more: the day's next step can be confirmed. */
  readonly isProven: boolean
}

/** What proves the money of a day: the night's form, and a photo for each of its figures. */
export const CorrectionCloseEvidence = observer(function CorrectionCloseEvidence({ isProven, ...input }: Props) {
  const { scope } = input
  const [state] = useState(() => new EvidenceState(input))
  useEffect(() => state.show(), [state])
  const { title } = useTexts(nightTexts)
  const { held } = useTexts(daySourceTexts)
  const { isCurrent: stillCurrent } = state
  const openForm = () => open(nightReview, { scope, stillCurrent, isEnabled: stillCurrent, onRecorded: state.take })
  return (
    <>
      <V2Button
        // What comes next stands out: the status only says that something is missing.
        outlined={isProven || state.receipt !== undefined}
        label={title}
        icon={<BanknotesIcon aria-hidden="true" />}
        testId="close-night-form"
        onTap={stillCurrent() ? openForm : undefined}
      />
      {state.receipt && <PhotoButton state={state} userId={scope.userId} />}
      {state.receipt && state.photo && <Figures state={state} input={input} photo={state.photo} />}
      {state.isHeld && <FormError text={held} testId="close-evidence-held" />}
    </>
  )
})

const PhotoButton = observer(function PhotoButton({ state, userId }: { state: EvidenceState; userId: string }) {
  const { title } = useTexts(daySourceTexts)
  const { noPhotos } = useTexts(evidenceTexts)
  const hasPhotos = state.photos.length > 0
  const pick = async () => {
    const photo = await showSheet<string>((close) => <SourcePhotos state={state} userId={userId} onPick={close} />, {
      heights: [0.8],
    })
    if (photo) state.choose(photo)
  }
  return (
    <>
      <V2Button
        outlined={state.photo !== undefined}
        label={title}
        icon={<GalleryIcon aria-hidden="true" />}
        testId="close-select-source-photo"
        onTap={hasPhotos && state.isCurrent() ? pick : undefined}
      />
      {!hasPhotos && <V2FormHint text={noPhotos} />}
    </>
  )
})

interface FiguresProps {
  state: EvidenceState
  input: EvidenceInput
  photo: NonNullable<EvidenceState['photo']>
}

/** Each figure that the chosen photo may prove. */
const Figures = observer(function Figures({ state, input, photo }: FiguresProps) {
  const names = useTexts(correctionNoticeTexts)
  const { noExpenses } = useTexts(nightTexts)
  const { groupId, shopId, userId } = input.scope
  const openSourceReview = (figure: NightFigure, entry?: NightExpenseEntry) => async () => {
    const proof = state.prove(figure, entry)
    if (!proof) return
    const { target, message, stillCurrent } = proof
    const { openMessage } = input
    await open(daySourceReview, { groupId, shopId, source: { target, message }, stillCurrent, openMessage })
  }
  const button = (label: string, testId: string, onTap: () => unknown) => (
    <V2Button key={testId} outlined label={label} testId={testId} onTap={state.isCurrent() ? onTap : undefined} />
  )
  return (
    <>
      <OwnPhoto photo={photo} userId={userId} />
      {NIGHT_FIGURES.map((figure) =>
        button(names[figure], `close-source-${TEST_IDS[figure]}`, openSourceReview(figure)),
      )}
      {state.receipt?.expenseEntries.map((entry) =>
        button(
          `${names.amount}: ${entry.label === NO_EXPENSES ? noExpenses : entry.label}`,
          `close-source-entry-${entry.id}`,
          openSourceReview('expense_total', entry),
        ),
      )}
    </>
  )
})
