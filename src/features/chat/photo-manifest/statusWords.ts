const WORDS: Readonly<Record<number, string>> = {
  401: 'लॉगिन बदल गया या खत्म हुआ। चैट से फिर खोलें।',
  403: 'इस समूह की फ़ोटो देखने की अनुमति नहीं है।',
  404: 'इस समूह में फ़ोटो सूची अभी उपलब्ध नहीं है।',
}

/** Why there is no list, or no paper. */
export const statusWords = (status: number): string => WORDS[status] ?? 'फ़ोटो सूची अभी नहीं पढ़ पाए। फिर कोशिश करें।'
