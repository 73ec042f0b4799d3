import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { eveningOf } from '#core/time/businessDay.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { failUnless } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import type { CorrectionDayView } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import {
  type CorrectionDayTarget,
  dayTargetFrom,
  isLive,
  messageMatchesDayTarget,
} from '#data/desk/corrections/dayTarget.ts'
import { CorrectionNightClient, type NightDay } from '#data/desk/day-close/night/CorrectionNightClient.ts'
import { mayCome, NightFailure } from '#data/desk/day-close/night/NightFailure.ts'
import type { NightScope } from '#data/desk/day-close/night/NightScope.ts'
import type { NightExpenseEntry, NightReceipt } from '#data/desk/day-close/night/readNightReceipt.ts'
import type { OlderMessages } from '#features/chat/chat/screens.ts'
import type { ClosedGroup } from '../doors.ts'

/** What a night's form says that a photo can prove. */
export const NIGHT_FIGURES = ['cash_total', 'upi_total', 'expense_total'] as const
export type NightFigure = (typeof NIGHT_FIGURES)[number]

export interface EvidenceInput extends Pick<ClosedGroup, 'stillCurrent' | 'messages' | 'older'> {
  readonly scope: NightScope
  /** Figures about which the desk has asked in the chat, and he has answered. */
  readonly answered?: readonly string[] | undefined
}

/** Figures and the photo that shall prove them, for as long as neither has changed. */
interface ChosenProof {
  readonly targets: readonly CorrectionDayTarget[]
  readonly message: ChatMessage
  readonly stillCurrent: () => boolean
}

/** Which photo shall prove which figure of one night. */
export class EvidenceState {
  receipt: NightReceipt | undefined = undefined
  photo: ChatMessage | undefined = undefined
  /** Somebody else has written this night: only he can prove it. */
  isOthers = false
  /** The last figure couldn't be opened. */
  isHeld = false
  private isShown = true
  /** What became of each figure for which a photo was sent to be reviewed; of a single expense under its id. */
  readonly asked = new Map<string, CorrectionDayView>()
  private answered: readonly string[]
  readonly #input: EvidenceInput

  constructor(input: EvidenceInput) {
    this.#input = input
    this.answered = input.answered ?? []
    makeState<this, 'answered'>(this, {
      receipt: observableRef,
      photo: observableRef,
      answered: observableRef,
      asked: false,
    })
  }

  /** For as long as the panel is there. */
  show() {
    this.isShown = true
    return () => {
      runInAction(() => {
        this.isShown = false
      })
    }
  }

  isCurrent(): boolean {
    return this.isShown && this.#input.stillCurrent()
  }

  /** The user's own, one to a message, as the chat has them: the oldest first. */
  get photos(): readonly ChatMessage[] {
    const { groupId, userId } = this.#input.scope
    return this.#input.messages().filter((message) => {
      if (message.senderId !== userId || message.groupId !== groupId || !isLive(message)) return false
      const [photo, ...others] = message.attachments
      return isUuid(message.id) && others.length === 0 && photo?.kind === 'image' && isUuid(photo.mediaId)
    })
  }

  /** Photos of the register show none of the night's amounts. */
  get hasSlip(): boolean {
    const { businessDay } = this.#input.scope
    return this.photos.some(
      ({ metadata, createdAt }) => metadata.chat_intent === 'normal_photo' && eveningOf(createdAt) >= businessDay,
    )
  }

  /** An older day's photo may stand before the messages that the chat has loaded. */
  get older(): OlderMessages | undefined {
    const older = this.#input.older()
    return older?.hasMore ? older : undefined
  }

  get mayPick(): boolean {
    return this.photos.length > 0 || this.older !== undefined
  }

  /**
   * Whoever comes back has written the night down already. Answers what the server holds of it, also where a newer form
   * waits to be sent; undefined: nobody can say now, and its form tells later.
   */
  async look(app: App): Promise<Pick<NightDay, 'receipt'> | undefined> {
    const { scope } = this.#input
    const opening = { scope, stillCurrent: this.isCurrent, isEnabled: this.isCurrent }
    let [isOthers, isUnknown] = [false, false]
    const day = await CorrectionNightClient.open(app, opening)
      .then((client) => client.loadDay())
      .catch((error) => {
        isOthers = error instanceof NightFailure && error.code === 'others'
        isUnknown = mayCome(error)
        return undefined
      })
    runInAction(() => {
      this.isOthers = isOthers
    })
    const mayChange = day?.unsaved && day.acceptsNightInput
    if (day?.receipt && !mayChange) this.take(day.receipt)
    return isUnknown ? undefined : { receipt: day?.receipt }
  }

  /** A night's form that the server is known to hold. */
  take(receipt: NightReceipt) {
    const { shopId, businessDay } = this.#input.scope
    if (!this.isShown || receipt.shopId !== shopId || receipt.businessDay !== businessDay) return
    if (this.receipt?.version !== receipt.version) this.asked.clear()
    // He has written down other figures since.
    if (this.receipt && this.receipt.version !== receipt.version) this.answered = []
    this.receipt = receipt
    this.isHeld = false
  }

  choose(messageId: string) {
    const photo = this.isShown ? this.photoWithId(messageId) : undefined
    if (!photo) return
    this.photo = photo
    this.isHeld = false
  }

  /** Figures about which the desk will have been asked, and he has answered, once its open questions are. */
  get toldThen(): readonly string[] {
    return [...this.answered, ...this.asked.keys()]
  }

  /** Questions of the desk that wait for his answer. */
  get questions(): readonly CorrectionDayView[] {
    return [...this.asked.values()].filter(({ state }) => state !== 'routed_to_desk')
  }

  /**
   * What still needs a photo. Of an amount of ₹0 nobody has one: it is asked about only when the server waits on after all
   * others.
   */
  get unproven(): readonly NightFigure[] {
    const { receipt, questions } = this
    if (!receipt) return []
    const left = NIGHT_FIGURES.filter((figure) => !this.asked.has(figure) && !this.answered.includes(figure))
    const amounts = left.filter((figure) => Number(receipt.formValues[figure]) !== 0)
    return amounts.length + questions.length > 0 ? amounts : left
  }

  /** undefined: they can't be proven now. `isHeld` tells when its parts don't fit together. */
  prove(figures: readonly NightFigure[], entry?: NightExpenseEntry): ChosenProof | undefined {
    const { receipt, photo } = this
    if (!this.isCurrent() || !receipt || !photo) return undefined
    const { groupId, userId, businessDay } = this.#input.scope
    const mediaId = photo.attachments[0]?.mediaId ?? ''
    try {
      const named = {
        group_id: groupId,
        business_day: businessDay,
        source_message_id: photo.id,
        record_kind: 'night',
        record_id: receipt.closingRecordId,
        ...(entry && { night_item_id: entry.nightItemId, night_entry_id: entry.id }),
      }
      const targets = figures.map((field) => dayTargetFrom({ ...named, field }, businessDay, groupId))
      const isProof = (message: ChatMessage) =>
        targets.every((target) => messageMatchesDayTarget(message, target, userId, mediaId))
      failUnless(isProof(photo), 'changed')
      const stillCurrent = () => {
        const present = this.isCurrent() && this.receipt === receipt ? this.photoWithId(photo.id) : undefined
        return present !== undefined && isProof(present)
      }
      return stillCurrent() ? { targets, message: photo, stillCurrent } : undefined
    } catch (error) {
      AppLogger.error('A figure of the night can’t be proven', error)
      this.isHeld = true
      return undefined
    }
  }

  private photoWithId(id: string): ChatMessage | undefined {
    return this.photos.find((photo) => photo.id === id)
  }
}
