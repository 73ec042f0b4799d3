import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { CorrectionDayView } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import type { NightExpenseEntry } from '#data/desk/day-close/night/readNightReceipt.ts'
import { reportedNight } from '#data/desk/day-close/night/reportedNight.ts'
import { daySourceReview } from '#features/desk/corrections/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { nightReview } from '../night/doors.ts'
import type { EvidenceInput, EvidenceState, NightFigure } from './EvidenceState.ts'
import { SourcePhotos } from './SourcePhotos.tsx'

export interface Proving extends EvidenceInput {
  readonly evidence: EvidenceState
  /** Leads to the questions that the desk has asked about these figures. */
  readonly askInChat: (asked: readonly CorrectionDayView[]) => Promise<unknown>
  /** Leads into the chat, where the night's slip is photographed. */
  readonly photographSlip: () => void
  readonly hasSentSlip: boolean
}

/** Answers whether the server has a form that wasn't known here before. */
export async function openNightForm(proving: Proving): Promise<boolean> {
  const { scope, messages, evidence } = proving
  const { isCurrent: stillCurrent, take: onRecorded } = evidence
  const reported = reportedNight(messages(), scope.businessDay, scope.userId)
  const shared = { scope, stillCurrent, isEnabled: stillCurrent, onRecorded, reported }
  const before = evidence.receipt
  const needsSlip = !proving.hasSentSlip && !evidence.hasSlip
  const end = await open(nightReview, { ...shared, leadsOn: true, needsSlip })
  if (end === 'slip') proving.photographSlip()
  return end === 'received' || (!before && evidence.receipt !== undefined)
}

export async function pickSourcePhoto({ evidence, scope }: Proving): Promise<ChatMessage | undefined> {
  const picked = await showSheet<string>(
    (close) => <SourcePhotos state={evidence} userId={scope.userId} onPick={close} />,
    { heights: [0.8] },
  )
  if (picked) evidence.choose(picked)
  return picked ? evidence.photo : undefined
}

/** Sends the chosen photo to be reviewed as the proof of these figures. Answers whether it was asked for. */
export async function askForReview(
  { evidence, scope, askInChat }: Proving,
  figures: readonly NightFigure[],
  { entry, leadsOn }: { readonly entry?: NightExpenseEntry; readonly leadsOn?: boolean } = {},
): Promise<boolean> {
  const proof = evidence.prove(figures, entry)
  if (!proof) return false
  const { stillCurrent, ...source } = proof
  const { groupId, shopId } = scope
  const openMessage = (asked: CorrectionDayView) => askInChat([asked])
  const asked = await open(daySourceReview, { groupId, shopId, source, stillCurrent, openMessage, leadsOn })
  if (typeof asked !== 'object') return false
  for (const view of asked) evidence.asked.set(view.target.nightEntry?.entryId ?? view.target.field, view)
  return true
}

/**
 * Asks for what the server still misses of a night: its form, and a photo for each of its figures. From there the desk's
 * questions lead into the chat. Answers whether the server has something new to look at.
 */
export async function proveNight(proving: Proving): Promise<boolean> {
  const { evidence, askInChat } = proving
  if (evidence.isOthers) return false
  if (!evidence.receipt) return openNightForm(proving)
  const { unproven } = evidence
  if (unproven.length > 0) {
    if (!evidence.photo && !(evidence.mayPick && (await pickSourcePhoto(proving)))) return false
    if (!(await askForReview(proving, unproven, { leadsOn: true }))) return false
  }
  if (evidence.questions.length === 0) return unproven.length > 0
  await askInChat(evidence.questions)
  return false
}
