/**
 * A name or message without hidden marks that turn the direction of a text, which the phone's contacts bring along:
 * behind one, "₹12,000" reads "000,21₹". The joiners of Indian scripts stay.
 */
export const plainText = (text: string): string => text.replace(/[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g, '')

/** Whether there is nothing to be seen, though there may be letters of no width. */
export const isBlank = (text: string): boolean => /^[\s\u200b-\u200d\u2060\ufeff]*$/.test(text)
