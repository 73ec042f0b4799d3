/** Two letters of each script that phones should have themselves, and where ours lie. */
const scripts = [
  { letters: 'कख', load: () => import('./letters/devanagari.css') },
  { letters: 'ಕಖ', load: () => import('./letters/kannada.css') },
  { letters: 'కఖ', load: () => import('./letters/telugu.css') },
]

/**
 * Fetches our letters for the scripts that this phone can't write. The order of typefaces in a style doesn't do that: a
 * browser fetches the first that has a letter, also when the phone has it too.
 */
export const addMissingLetters = (): Promise<unknown> =>
  Promise.all(scripts.filter(({ letters }) => !canWrite(letters)).map(({ load }) => load()))

/** A letter that the phone lacks is drawn as a box or not at all, the same for each. */
export function canWrite(letters: string): boolean {
  const [first, second] = [...letters].map(drawn)
  return first !== second
}

function drawn(letter: string): string {
  const context = new OffscreenCanvas(32, 32).getContext('2d', { willReadFrequently: true })!
  context.font = '20px system-ui, sans-serif'
  context.fillText(letter, 4, 24)
  return context.getImageData(0, 0, 32, 32).data.join()
}
