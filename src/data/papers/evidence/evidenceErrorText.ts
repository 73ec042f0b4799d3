/*
 * Finds the words a user sees for an evidence error: the server's own message first, then the
 * app's text for the code. Some codes have neither, so the plain lookup may give undefined, while
 * the variant with the trace fills the gap with a general text. The way back from the app's code
 * to the server's word serves errors without text.
 */
import { asWhole } from '#core/json/convert.ts'
import { type EvidenceError, type EvidenceErrorCode, evidenceCodes } from './EvidenceResult.ts'

type Known = Pick<EvidenceError, 'code' | 'messageHi' | 'details'>
type Words = string | ((error: Known) => string)

const UNAVAILABLE = 'सर्वर जवाब नहीं दे रहा। आपका कुछ खोया नहीं — 1 मिनट में फिर कोशिश होगी।'

const WORDS: Readonly<Partial<Record<EvidenceErrorCode, Words>>> = {
  offline: 'net नहीं है। पर्चा फ़ोन में सुरक्षित है — net आते ही अपने-आप जाएगा।',
  serverUnavailable: UNAVAILABLE,
  tokenExpired: 'आपका login पुराना हो गया। दोबारा login करें — जो भेजा था वह सुरक्षित है।',
  evidDedup: 'यह पर्चा पहले ही दर्ज है — दोबारा नहीं गिना जाएगा।',
  // Counts from the server are unchecked, so asWhole reads them and defaults step in. Without
  // either number the text says 1/3.
  evidHashMismatch: ({ details: { attempt, max_attempts } }) =>
    `जो पहुँचा वह भेजे से अलग है। दोबारा भेज रहे हैं (कोशिश ${asWhole(attempt) ?? 1}/${asWhole(max_attempts) ?? 3})।`,
  sodSelfApprove: 'अपनी भेजी entry आप मंज़ूर नहीं कर सकते। manager/मालिक को बताएँ।',
  laneRedNoChatApproval: 'यह दिन chat से मंज़ूर नहीं हो सकता (कुल जोड़ नहीं मिला)। entry screen खोलें।',
  undoWindowExpired: '15 मिनट बीत गए — यह दिन अब किताब में है। बदलना हो तो entry screen से revert करें।',
  decisionConsumed: 'यह फ़ैसला किताब में लग चुका है, इसलिए बदला नहीं जा सकता।',
  bundleMismatch: '⚠ यह दिन दर्ज होने के बाद बदला है। मालिक को सूचना गई है।',
}

/** The server's own words, else ours for that fault. Some have none. */
export function evidenceErrorText(error: Known): string | undefined {
  const words = WORDS[error.code]
  // With || an empty message from the server counts as missing; ?? would show the user a blank.
  return error.messageHi || (typeof words === 'function' ? words(error) : words)
}

/** With the number by which support finds it. Never empty. */
export function errorWithTrace(error: EvidenceError): string {
  // Reached by codes without an entry in WORDS, such as roleForbidden, when the server sent no
  // message either.
  const text = evidenceErrorText(error) ?? UNAVAILABLE
  return error.trace ? `${text} (trace ${error.trace})` : text
}

/** The server's word for the fault, for those that have no text. */
export const wireCode = ({ code }: Pick<EvidenceError, 'code'>): string =>
  Object.entries(evidenceCodes).find(([, ours]) => ours === code)?.[0] ?? 'UNKNOWN'
