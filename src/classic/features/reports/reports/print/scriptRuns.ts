/** Each script has its own typeface. The Indian ones have no Latin letters and no digits. */
export type Script = 'latin' | 'devanagari' | 'kannada' | 'telugu'

interface ScriptRun {
  readonly script: Script
  readonly text: string
}

const SCRIPTS: readonly (readonly [Script, RegExp])[] = [
  ['latin', /[\u0021-\u007e\u00a1-\u00ff€‚ƒ„…†‡ˆ‰Š‹ŒŽ‘’“”•–—˜™š›œžŸ]/u],
  ['devanagari', /[\u0900-\u097f₹]/u],
  ['kannada', /[\u0c80-\u0cff]/u],
  ['telugu', /[\u0c00-\u0c7f]/u],
]
const BLANK = /\s/u
/** They tell how the letters around them join. Latin has no such signs. */
const JOINER = /[\u200c\u200d]/u

/** Cuts a text where another typeface has to go on. What none of them has becomes "?". */
export function scriptRuns(text: string): ScriptRun[] {
  const runs: { script: Script; text: string }[] = []
  for (const letter of text.normalize('NFC')) {
    const last = runs.at(-1)
    const known = SCRIPTS.find(([, letters]) => letters.test(letter))?.[0]
    const stays = BLANK.test(letter) || JOINER.test(letter)
    const script = known ?? (stays && last ? last.script : 'latin')
    const sign = known ? letter : BLANK.test(letter) ? ' ' : !stays ? '?' : script === 'latin' ? '' : letter
    if (last?.script === script) last.text += sign
    else if (sign) runs.push({ script, text: sign })
  }
  return runs
}
