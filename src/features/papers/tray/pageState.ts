/*
 * Derives everything the tray says about a page from its fields, the present session and the
 * features, and changes nothing. The flags build on each other: an ordinary photo switches off
 * most others, review excludes the soft hold, and both keep an "anjaan" verdict from counting as
 * unavailable. Flags may overlap, so `wordOf` picks a single word by priority.
 */
import type { AppConfig } from '#core/config/AppConfig.ts'
import { isReviewDeliveryOn } from '#data/chat/chat/paperReview.ts'
import type { Panna } from './Panna.ts'

/** Stands in the keys of elements, as "tray-thumb-2-laal". */
type PageWord = 'normal-photo' | 'review' | 'dhoosar' | 'bina-jaanch' | 'dhyaan' | 'laal' | 'phir-bhi' | 'hari'

export interface PageState {
  readonly word: PageWord
  readonly isNormalPhoto: boolean
  readonly awaitingPhoneCheck: boolean
  /** The desk decides: it is sent, and its money waits. */
  readonly goesToReview: boolean
  readonly serverCheckUnavailable: boolean
  readonly checkIncomplete: boolean
  /** Goes without a check. */
  readonly softHold: boolean
  readonly held: boolean
  /** Green, with something to be looked at. */
  readonly needsAttention: boolean
  readonly readyToSend: boolean
}

interface PageRules {
  /** Of the present session. */
  readonly generation: number
  readonly config: Pick<AppConfig, 'feature'>
}

/** After these a page can't go without a check: there was none, or not of this photo. */
const NEVER_SOFT: readonly (string | undefined)[] = [
  undefined,
  'source_changed',
  'session_changed',
  'unauthenticated',
  'unreadable',
  'too_large',
  'phone_quality_not_checked',
  'still_checking',
]

export function pageState(page: Panna, { generation, config }: PageRules): PageState {
  const { normalPhoto, phoneResult, serverReply, binarised, sendAnyway } = page
  const verdict = serverReply?.verdict
  // Without a choice the left side is undefined and equals no generation. A choice from another
  // session doesn't count here, but makes the page stale below.
  const isNormalPhoto = normalPhoto?.sessionGeneration === generation
  const awaitingPhoneCheck = !phoneResult && !isNormalPhoto
  const isFine = phoneResult === 'theek' && !binarised
  const goesToReview =
    !isNormalPhoto && isReviewDeliveryOn(config) && !!serverReply?.reviewDelivery && isFine && verdict !== 'laal'
  // Lets a page go although the server gave no verdict. With reason "timeout" and a fine photo it
  // is true when the feature is on; a reason in `NEVER_SOFT`, or an ordinary photo choice of
  // whatever session, prevents it.
  const softHold =
    config.feature('precheck_soft_hold') &&
    !normalPhoto &&
    !goesToReview &&
    verdict === 'anjaan' &&
    !NEVER_SOFT.includes(serverReply?.why) &&
    isFine
  // The user's choice belongs to an earlier session, so the page counts as unchecked even if its
  // old verdict was green.
  const isStale = !!normalPhoto && !isNormalPhoto
  const serverCheckUnavailable = isStale || (!isNormalPhoto && verdict === 'anjaan' && !goesToReview && !softHold)
  const checkIncomplete = serverCheckUnavailable || (!isNormalPhoto && page.offerNormalPhoto && !goesToReview)
  // Waits for the phone's result: a red verdict alone doesn't hold a page that the phone hasn't
  // graded yet.
  const held = !isNormalPhoto && !!phoneResult && (!isFine || verdict === 'laal')
  const needsAttention =
    !isNormalPhoto &&
    !held &&
    !!phoneResult &&
    !checkIncomplete &&
    verdict === 'hari' &&
    !!serverReply?.lineChecks.some(Boolean)
  // `sendAnyway` overrides a hold, but not this: a blurred page whose server check is missing
  // stays unsent even after that choice.
  const isSettled = (isNormalPhoto || !!phoneResult) && !checkIncomplete
  const state = {
    isNormalPhoto,
    awaitingPhoneCheck,
    goesToReview,
    serverCheckUnavailable,
    checkIncomplete,
    softHold,
    held,
    needsAttention,
    readyToSend: isSettled && (!held || sendAnyway),
  }
  return { ...state, word: wordOf(state, sendAnyway) }
}

/**
 * The order matters where flags overlap. A page both incomplete and held is "dhoosar", since its
 * check can still be repeated; a held one turns from "laal" to "phir-bhi" once it is to be sent
 * anyway.
 */
function wordOf(state: Omit<PageState, 'word'>, sendAnyway: boolean): PageWord {
  if (state.isNormalPhoto) return 'normal-photo'
  if (state.goesToReview) return 'review'
  if (state.awaitingPhoneCheck || state.checkIncomplete) return 'dhoosar'
  if (state.softHold) return 'bina-jaanch'
  if (state.needsAttention) return 'dhyaan'
  if (state.held && !sendAnyway) return 'laal'
  return sendAnyway ? 'phir-bhi' : 'hari'
}
