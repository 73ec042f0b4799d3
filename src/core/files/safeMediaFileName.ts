/** No phone writes a longer name down. An Indian letter takes three of them, or more with its signs. */
const MOST_BYTES = 255

/** A name that every other app takes. Letters, vowel signs and digits of all scripts stay: "दैनिक_बिक्री.pdf". */
export function safeMediaFileName(name: string, mime: string): string {
  const safe = name.normalize('NFC').replace(/(?!\u200c|\u200d)[^\p{L}\p{M}\p{N}._-]/gu, '_')
  return shortened(mime === 'application/pdf' && !safe.toLowerCase().endsWith('.pdf') ? `${safe}.pdf` : safe)
}

/** The ending stays: by it other apps know what they get. */
function shortened(name: string): string {
  const sizeOf = (text: string) => new TextEncoder().encode(text).length
  if (sizeOf(name) <= MOST_BYTES) return name
  const [ending = ''] = /\.\w{1,8}$/.exec(name) ?? []
  const letters = new Intl.Segmenter().segment(name.slice(0, name.length - ending.length))
  let room = MOST_BYTES - sizeOf(ending)
  let short = ''
  for (const { segment } of letters) {
    room -= sizeOf(segment)
    if (room < 0) break
    short += segment
  }
  return short + ending
}
