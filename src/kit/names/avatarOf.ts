const segmenter = new Intl.Segmenter()
/** Of these each stands for itself, and to ask takes a list of names as long as to draw them. */
const PLAIN = /^[\w.&'-]*$/

/** As a reader sees them: "कि" is one, and cut apart it would be another syllable. */
export const characters = (word: string): string[] =>
  PLAIN.test(word) ? [...word] : [...segmenter.segment(word)].map(({ segment }) => segment)
