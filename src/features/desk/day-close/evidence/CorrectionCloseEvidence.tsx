/*
 * Leads through the proof of a night in stages: the form's button stands alone at first, the photo
 * button joins it once there is a receipt, and the figures follow once a photo is chosen too. The
 * parts share one `evidence`, and as observers they redraw when its receipt or photo changes. A
 * tap hands over to the functions of `proveNight.tsx`, which open the sheets and write the outcome
 * into `evidence`. `onMore` runs only when they answer that there is something to go on with.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import { correctionNoticeTexts } from '#data/desk/corrections/notices/texts/index.ts'
import { NO_EXPENSES } from '#data/desk/day-close/night/NightDraft.ts'
import type { NightExpenseEntry } from '#data/desk/day-close/night/readNightReceipt.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { BanknotesIcon, GalleryIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { nightTexts } from '../night/texts/index.ts'
import { NIGHT_FIGURES, type NightFigure } from './EvidenceState.ts'
import { askForReview, openNightForm, type Proving, pickSourcePhoto, proveNight } from './proveNight.tsx'
import { OwnPhoto } from './SourcePhotos.tsx'
import { evidenceTexts } from './texts/index.ts'

const TEST_IDS = { cash_total: 'cash', upi_total: 'upi', expense_total: 'expense' }

interface Props {
  proving: Proving
  /** The server asks for no more: the day's next step can be confirmed. */
  isProven: boolean
  /** There is something new to go on with. */
  onMore: () => unknown
}

/** What proves the money of a day: the night's form, and a photo for each of its figures. */
export const CorrectionCloseEvidence = observer(function CorrectionCloseEvidence({ proving, isProven, onMore }: Props) {
  const { evidence } = proving
  // `show` returns its own cleanup, so leaving the panel makes `isCurrent()` false. A form or
  // review that is still open then learns that it is out of date, and a late `take` or `choose`
  // changes nothing.
  useEffect(() => evidence.show(), [evidence])
  const { title } = useTexts(nightTexts)
  const { held } = useTexts(daySourceTexts)
  const openForm = async () => {
    // This is also true when the form ended without 'received' but left a first receipt in
    // `evidence`.
    if (await openNightForm(proving)) onMore()
  }
  return (
    <>
      <V2Button
        // What comes next stands out: the status only says that something is missing.
        outlined={isProven || evidence.receipt !== undefined}
        label={title}
        icon={<BanknotesIcon />}
        testId="close-night-form"
        onTap={evidence.isCurrent() ? openForm : undefined}
      />
      {evidence.receipt && <PhotoButton proving={proving} isProven={isProven} onMore={onMore} />}
      {evidence.receipt && evidence.photo && (
        <Figures proving={proving} isProven={isProven} onMore={onMore} photo={evidence.photo} />
      )}
      {evidence.isHeld && <FormError text={held} testId="close-evidence-held" />}
    </>
  )
})

const PhotoButton = observer(function PhotoButton({ proving, isProven, onMore }: Props) {
  const { title } = useTexts(daySourceTexts)
  const { noPhotos } = useTexts(evidenceTexts)
  const { evidence } = proving
  // True also without any photo here, as long as the chat can load older messages; only when both
  // are missing does the hint replace the tap.
  const { mayPick } = evidence
  const pick = async () => {
    if (await pickSourcePhoto(proving)) onMore()
  }
  return (
    <>
      <V2Button
        outlined={isProven || evidence.photo !== undefined}
        label={title}
        icon={<GalleryIcon />}
        testId="close-select-source-photo"
        onTap={mayPick && evidence.isCurrent() ? pick : undefined}
      />
      {!mayPick && <V2FormHint text={noPhotos} />}
    </>
  )
})

interface FiguresProps extends Props {
  photo: NonNullable<Proving['evidence']['photo']>
}

/** Each figure that the chosen photo may prove. */
const Figures = observer(function Figures({ proving, isProven, onMore, photo }: FiguresProps) {
  const names = useTexts(correctionNoticeTexts)
  const { noExpenses } = useTexts(nightTexts)
  const { evidence, scope } = proving
  /** What is still missing comes by itself after the one that he has tapped. */
  const ask = async (figure: NightFigure, entry?: NightExpenseEntry) => {
    // A single expense is noted in `asked` under its own id, so `expense_total` as a whole still
    // counts as unproven afterwards.
    const isAsked = await askForReview(proving, [figure], { ...(entry && { entry }), leadsOn: !isProven })
    // With cash and expenses above ₹0, a tap on cash goes straight on to the expenses with the
    // same photo. When the desk has open questions, `proveNight` leads into the chat and answers
    // false, so `onMore` stays out.
    if (isAsked && !isProven && (await proveNight(proving))) onMore()
  }
  // Called while rendering, so the observer also tracks `isCurrent()` here and every figure loses
  // its tap once the panel is out of date.
  const button = (label: string, testId: string, onTap: () => unknown) => (
    <V2Button key={testId} outlined label={label} testId={testId} onTap={evidence.isCurrent() ? onTap : undefined} />
  )
  return (
    <>
      <OwnPhoto photo={photo} userId={scope.userId} />
      {NIGHT_FIGURES.map((figure) => button(names[figure], `close-source-${TEST_IDS[figure]}`, () => ask(figure)))}
      {evidence.receipt?.expenseEntries.map((entry) =>
        button(
          `${names.amount}: ${entry.label === NO_EXPENSES ? noExpenses : entry.label}`,
          `close-source-entry-${entry.id}`,
          () => ask('expense_total', entry),
        ),
      )}
    </>
  )
})
