/*
 * Checks `pageState` with a table of pages, each with the word and the flags it must give. A row
 * sets only the fields that matter on a fresh `Panna`, and may name the features that are on. The
 * test then compares the word and the names of all true flags, so a flag that is wrongly true
 * fails as surely as one that is missing.
 */
import { runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { anjaan, jawab, type TrayServerJawab } from '#data/papers/precheck/TrayServerJawab.ts'
import { Panna } from './Panna.ts'
import { type PageState, pageState } from './pageState.ts'

/**
 * The present session. Only equality counts: a choice made in session 3 holds, one made in session
 * 2 is stale.
 */
const NOW = 3
const selection = (sessionGeneration: number) => ({ path: 'a.jpg', sha256: 'a', sessionGeneration })
const review = { reviewDelivery: { reason: 'document_type_unresolved', photoPath: 'a.jpg', sha: 'a' } }
/**
 * Both features together, for the cases where review delivery must be on. The case "not agreed"
 * has the same reply without them and ends as incomplete.
 */
const REVIEW = 'precheck_auto_document precheck_review_delivery'
const SOFT = 'precheck_soft_hold'

/**
 * `states` lists the true flags, separated by spaces, in the order in which `pageState` builds its
 * object. Moving a key there breaks these strings.
 */
type Case = [what: string, page: Partial<Panna>, word: PageState['word'], states: string, features?: string]
/**
 * A page that the phone found fine, with the given reply. `more` comes last and can override
 * either; the blurred cases spread the result and set `phoneResult` after it.
 */
const checked = (serverReply: TrayServerJawab, more: Partial<Panna> = {}) => ({
  phoneResult: 'theek' as const,
  serverReply,
  ...more,
})

// Neighbouring rows often differ in one thing. "timeout" with the soft hold on may be sent, while
// "source_changed" with the same feature may not. An empty string in `lineChecks` doesn't count as
// a line to look at, so that page stays "hari".
test.each<Case>([
  ['new', {}, 'dhoosar', 'awaitingPhoneCheck'],
  ['fine, the server not asked', { phoneResult: 'theek' }, 'hari', 'readyToSend'],
  ['green', checked(jawab('hari')), 'hari', 'readyToSend'],
  ['green with a line', checked(jawab('hari', { lineChecks: ['B3'] })), 'dhyaan', 'needsAttention readyToSend'],
  ['green, its only line without a check', checked(jawab('hari', { lineChecks: [''] })), 'hari', 'readyToSend'],
  ['red', checked(jawab('laal')), 'laal', 'held'],
  ['red, sent anyway', checked(jawab('laal'), { sendAnyway: true }), 'phir-bhi', 'held readyToSend'],
  ['blurred', { phoneResult: 'a2' }, 'laal', 'held'],
  ['black and white', checked(jawab('hari'), { binarised: true }), 'laal', 'held'],
  [
    'blurred and not judged',
    { ...checked(anjaan('network')), phoneResult: 'a2' },
    'dhoosar',
    'serverCheckUnavailable checkIncomplete held',
  ],
  ['no answer', checked(anjaan('timeout')), 'dhoosar', 'serverCheckUnavailable checkIncomplete'],
  ['no answer, soft', checked(anjaan('timeout')), 'bina-jaanch', 'softHold readyToSend', SOFT],
  [
    'another photo than was judged',
    checked(anjaan('source_changed')),
    'dhoosar',
    'serverCheckUnavailable checkIncomplete',
    SOFT,
  ],
  ['junk by hand', checked(jawab('kooda')), 'hari', 'readyToSend'],
  ['junk that may go as a photo', checked(jawab('kooda'), { offerNormalPhoto: true }), 'dhoosar', 'checkIncomplete'],
  [
    'ordinary photo',
    checked(jawab('kooda'), { normalPhoto: selection(NOW) }),
    'normal-photo',
    'isNormalPhoto readyToSend',
  ],
  ['ordinary photo, unchecked', { normalPhoto: selection(NOW) }, 'normal-photo', 'isNormalPhoto readyToSend'],
  [
    'ordinary photo of an earlier session',
    checked(jawab('hari'), { normalPhoto: selection(2) }),
    'dhoosar',
    'serverCheckUnavailable checkIncomplete',
    SOFT,
  ],
  ['for the desk', checked(anjaan('review_required', review)), 'review', 'goesToReview readyToSend', REVIEW],
  [
    'for the desk, not agreed',
    checked(anjaan('review_required', review)),
    'dhoosar',
    'serverCheckUnavailable checkIncomplete',
  ],
  [
    'for the desk, blurred',
    { ...checked(anjaan('review_required', review)), phoneResult: 'a5' },
    'dhoosar',
    'serverCheckUnavailable checkIncomplete held',
    REVIEW,
  ],
])('%s', (_what, values, word, states, features = '') => {
  const page = new Panna(0, 'a.jpg')
  // The fields are set in one MobX action, as changes to observables are meant to be.
  runInAction(() => Object.assign(page, values))
  // Compares whole names. Without features the split gives one empty string, which matches none of
  // the names asked for.
  const config = { feature: (name: string) => features.split(' ').includes(name) }
  // Takes the word out, so that only the true and false flags remain for the filter below.
  const { word: found, ...found2 } = pageState(page, { generation: NOW, config })
  const on = Object.entries(found2).filter(([, isOn]) => isOn)
  expect([found, on.map(([name]) => name).join(' ')]).toEqual([word, states])
})
