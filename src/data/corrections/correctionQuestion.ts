/*
 * Turns a system message into the question shown to the user, or into undefined. The message first
 * has to pass four groups of checks, on its origin, its plainness, its kind and its source. Then
 * the locale picks a template, the caller's reader names the day and the field, and both are put
 * into the text. The reader comes last, so it sees just metadata that has passed.
 */
import { isUuid } from '#core/ids/uuid.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'

const TEMPLATES = {
  en: 'For {day}, reply to this question with the {field} shown in the original photo. Confirm the saved reply separately. This does not change cash or close the day.',
  'hi-Latn':
    '{day} ke liye, asli photo mein dikh raha {field} isi sawal ke jawab mein bhejein. Saheje jawab ki alag se pushti karein. Isse cash nahi badlega aur din band nahi hoga.',
  hi: '{day} के लिए, मूल फ़ोटो में दिख रहा {field} इस सवाल के जवाब में भेजें। सहेजे जवाब की अलग से पुष्टि करें। इससे नकद नहीं बदलेगा और दिन बंद नहीं होगा।',
  te: '{day} కోసం, అసలు ఫోటోలో కనిపించే {field}తో ఈ ప్రశ్నకు జవాబు ఇవ్వండి. సేవ్ చేసిన జవాబును విడిగా నిర్ధారించండి. దీనివల్ల నగదు మారదు, రోజు ముగియదు.',
  kn: '{day}ಗಾಗಿ, ಮೂಲ ಫೋಟೋದಲ್ಲಿರುವ {field} ಅನ್ನು ಈ ಪ್ರಶ್ನೆಗೆ ಉತ್ತರವಾಗಿ ಕಳುಹಿಸಿ. ಉಳಿಸಿದ ಉತ್ತರವನ್ನು ಪ್ರತ್ಯೇಕವಾಗಿ ದೃಢೀಕರಿಸಿ. ಇದರಿಂದ ನಗದು ಬದಲಾಗುವುದಿಲ್ಲ, ದಿನ ಮುಕ್ತಾಯವಾಗುವುದಿಲ್ಲ.',
}

export type CorrectionLanguage = keyof typeof TEMPLATES

/** Which day and which field the desk asks about, in words. undefined, or a thrown error: there is no question. */
export type ReadCorrectionTarget = (
  notice: JsonObject,
  language: CorrectionLanguage,
) => { day: string; field: string } | undefined

/** The desk's question about a number on a photo; undefined unless everything in it fits together. */
export function correctionQuestion(
  message: ChatMessage,
  locale: string,
  readTarget: ReadCorrectionTarget,
): string | undefined {
  const { metadata } = message
  const isFromServer = message.kind === 'system' && !message.senderId && message.seq > 0 && isUuid(message.id)
  const isPlain = !message.hidden && message.sendState === 'sent' && message.attachments.length === 0
  const isNotice = metadata.kind === 'correction_day_source' && metadata.financial_status === 'not_changed'
  // The notice and the reply must point at one message: with source_message_id 'm' and a reply to
  // 'n' there is no question.
  const isAboutSource =
    isUuid(metadata.notice_id) &&
    isUuid(metadata.media_id) &&
    metadata.source_message_id === message.replyToId &&
    readIsoDay(metadata.business_day) !== undefined
  if (!isFromServer || !isPlain || !isNotice || !isAboutSource) return undefined
  const language = languageOf(locale)
  try {
    // The message's own groupId is spread in last, so it wins over a group_id that metadata may
    // carry.
    const target = readTarget({ ...metadata, group_id: message.groupId }, language)
    // Functions as replacements keep a "$&" in the day or field as it is; in a plain replacement
    // string it would be expanded.
    return target && TEMPLATES[language].replace('{day}', () => target.day).replace('{field}', () => target.field)
  } catch {
    return undefined
  }
}

function languageOf(locale: string): CorrectionLanguage {
  const name = locale.replaceAll('_', '-')
  // 'hi_Latn_IN' ends as 'hi-Latn', while 'hi-IN' is cut to 'hi' and 'en_IN' to 'en'.
  const language = name.startsWith('hi-Latn') ? 'hi-Latn' : name.split('-')[0]!
  // hasOwn leaves out inherited names such as 'constructor', which `in` would accept; 'fr' has no
  // template and becomes 'en'.
  return Object.hasOwn(TEMPLATES, language) ? (language as CorrectionLanguage) : 'en'
}
