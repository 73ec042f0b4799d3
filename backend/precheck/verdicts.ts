/*
 * Holds ready answers of the precheck under short words and turns an order into one of them. An
 * order is either such a word, looked up in `known`, or an object whose fields are laid over the
 * contract. `refuse` ends the request when a word leads to nothing. The texts carry one message in
 * several languages, with the check and column it concerns in `params`.
 */
import { refuse } from '../answers.ts'

export type Verdict = Readonly<Record<string, unknown>>

const CONTRACT = { contract: 'tray-precheck-v1' }
const passed = (...ids: string[]) => ids.map((id) => ({ id, result: 'pass' }))
const SIZE = { page: { set: 'non_beer', size_ml: 750 } }

/**
 * Goes with the red verdict. Its check, B4, is therefore missing from the checks that red lists as
 * passed.
 */
const total = {
  text: {
    en: 'The total amount does not match the rows — correct it on the page',
    hi: 'कुल रकम पंक्तियों से नहीं मिलती — पन्ने पर सही करें',
    'hi-Latn': 'Kul rakam panktiyon se nahi milti — panne par sahi karein',
    te: 'మొత్తం వరుసలతో సరిపోలడం లేదు — పేజీలో సరిచేయండి',
    kn: 'ಒಟ್ಟು ಮೊತ್ತ ಸಾಲುಗಳಿಗೆ ಹೊಂದುತ್ತಿಲ್ಲ — ಪುಟದಲ್ಲಿ ಸರಿಪಡಿಸಿ',
  },
  params: { check: 'B4', column: 'amount', region: [0.85, 0.744, 0.105, 0.037] },
}
/**
 * Stands under `softened_lines` of a verdict that stays green, so B3 warns there without turning
 * it red.
 */
const sales = {
  text: {
    en: 'Some sale figures are hard to read',
    hi: 'बिक्री के कुछ अंक साफ़ नहीं हैं',
    'hi-Latn': 'Bikri ke kuch ank saaf nahi hain',
    te: 'కొన్ని అమ్మకపు అంకెలు స్పష్టంగా లేవు',
    kn: 'ಮಾರಾಟದ ಕೆಲವು ಅಂಕಿಗಳು ಸ್ಪಷ್ಟವಾಗಿಲ್ಲ',
  },
  params: { check: 'B3', column: 'sale', region: [0.645, 0.152, 0.103, 0.592] },
}
const noDocument = {
  text: {
    en: 'This is not a register page',
    hi: 'यह रजिस्टर का पन्ना नहीं है',
    'hi-Latn': 'Yeh register ka panna nahi hai',
    te: 'ఇది రిజిస్టర్ పేజీ కాదు',
    kn: 'ಇದು ರಿಜಿಸ್ಟರ್ ಪುಟವಲ್ಲ',
  },
  params: {},
}

/** What a check may answer, by the word under which a test orders it. */
const known: Readonly<Record<string, Verdict>> = {
  green: { ...CONTRACT, verdict: 'green', checks: passed('B1', 'B2', 'B4'), ...SIZE },
  soft: { ...CONTRACT, verdict: 'green', warnings: ['soft_b3'], softened_lines: [sales], checks: passed('B1', 'B2') },
  red: {
    ...CONTRACT,
    verdict: 'red',
    lines: [total],
    checks: passed('B1', 'B2'),
    action: { code: 'write_then_retake' },
    ...SIZE,
  },
  junk: { ...CONTRACT, verdict: 'junk', why: 'no_text' },
  not_document: { ...CONTRACT, verdict: 'red', why: 'photo_not_document', lines: [noDocument] },
  not_checked: { ...CONTRACT, verdict: 'not_checked', why: 'reader_unavailable' },
  review: {
    ...CONTRACT,
    verdict: 'not_checked',
    classification: 'detected',
    kind: 'unknown',
    why: 'paper_kind_not_determined',
    review_delivery: {
      contract: 'paper-review-delivery-v1',
      state: 'review_required',
      can_deliver_source: true,
      financial_status: 'blocked',
      reason: 'document_type_unresolved',
    },
  },
}

export const green = known.green!

/**
 * An order that isn't a string is spread after the contract, so its own `contract` would win, and
 * null or undefined gives the contract alone. `{ verdict: 'red' }` becomes a red verdict without
 * lines or checks.
 */
export const verdictOf = (order: unknown): Verdict =>
  typeof order === 'string'
    ? (known[order] ?? refuse(400, `No such verdict: ${order}`))
    : { ...CONTRACT, ...(order as Verdict) }
