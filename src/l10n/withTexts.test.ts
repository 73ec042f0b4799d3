/*
 * Checks when `withTexts` hands out code: once the texts of the language spoken by then are
 * loaded, and not at all if they can't be. `onLine` stands in for the network, noting which
 * languages are asked for and failing on demand. Each test uses its own area names, because
 * `textArea` enters them in a map that the whole module shares.
 */
import { expect, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import type { Language } from '#core/config/languages.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { Bhasha } from './Bhasha.ts'
import { type TextFiles, textArea } from './texts.ts'
import { withTexts } from './withTexts.ts'

/** Texts that say their language, on a line that can break. */
function onLine(line = { isBroken: false }) {
  const asked = vi.fn<(language: Language) => void>()
  const file = (language: Language) => async () => {
    // Noted before the possible failure, so a broken line still counts as asked.
    asked(language)
    if (line.isBroken) throw new TypeError('offline')
    return { default: { word: language } }
  }
  const files: TextFiles = {
    en: file('en'),
    hi: file('hi'),
    hinglish: file('hinglish'),
    te: file('te'),
    kn: file('kn'),
  }
  // `line` is handed back as the same object, so a test can mend it later by setting `isBroken`.
  return { line, asked, files }
}

test('texts leave beside the code, and the code waits for those of the language that is spoken by then', async () => {
  const bhasha = new App(testPlatform()).get(Bhasha)
  const { asked, files } = onLine()
  // Held open by hand, so that the test decides when the code arrives.
  const code = Promise.withResolvers<{ handle: ReturnType<typeof textArea<{ word: string }>> }>()
  const coming = withTexts(code.promise, 'test/late', [files])
  // True without any wait: `withTexts` asks for the files before its first `await`, while the code
  // is still pending.
  expect(asked).toHaveBeenCalledWith('en')
  await bhasha.change('te')
  // The area becomes known only now, after the change to Telugu, as when a module runs on arrival.
  code.resolve({ handle: textArea('test/late', files) })
  expect(bhasha.of((await coming).handle).word).toBe('te')
})

test('without its texts no code is handed out; what others lack keeps nobody waiting', async () => {
  const { line, files } = onLine({ isBroken: true })
  // A function, because a second attempt needs a fresh call; a rejected promise stays rejected.
  const open = () => withTexts(Promise.resolve(textArea('test/lost', files)), 'test/lost', [files])
  await expect(open()).rejects.toThrow('offline')
  const other = onLine()
  // "test/lost" is known and still broken here, yet this call names only "test/other" and so must
  // not fail.
  await withTexts(Promise.resolve(textArea('test/other', other.files)), 'test/other', [other.files])
  line.isBroken = false
  // The earlier failure must not be remembered: the same area loads once the line is back.
  expect((await open()).name).toBe('test/lost')
})
