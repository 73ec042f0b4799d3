/** A name that every other app takes. Letters, vowel signs and digits of all scripts stay: "दैनिक_बिक्री.pdf". */
export function safeMediaFileName(name: string, mime: string): string {
  const safe = name.normalize('NFC').replace(/(?!\u200c|\u200d)[^\p{L}\p{M}\p{N}._-]/gu, '_')
  return mime === 'application/pdf' && !safe.toLowerCase().endsWith('.pdf') ? `${safe}.pdf` : safe
}
