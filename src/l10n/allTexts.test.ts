/*
 * Holds the texts of all languages against English and against the rules of their scripts.
 * Everything is loaded once, before the first test; each text is then turned into sample
 * sentences, and these are searched for faults. The tests gather faults into a list and expect it
 * to be empty, so one run names all the places to mend. New areas are covered without being
 * registered here, because `allAreas` finds them by their path.
 */
import { expect, test } from 'vitest'
import { type Language, languages } from '#core/config/languages.ts'
import { secondNames, textBySecondName } from '#unopened/homes/server-screens/secondNames.ts'
import { allAreas } from './allAreas.ts'
import { textsIn } from './LanguageTexts.ts'

type Text = string | ((...values: unknown[]) => string)
type Area = Readonly<Record<string, Text>>
const all = await Promise.all(languages.map((language) => textsIn(language).load()))
/**
 * Relies on English being the first of `languages`.
 */
const english = all[0]!

/**
 * Digits, signs and Latin letters pass here in every language; Latin words have a test of their
 * own below.
 */
const foreignLetters: Record<Language, RegExp> = {
  en: /[\p{Script=Devanagari}\p{Script=Kannada}\p{Script=Telugu}]/u,
  hinglish: /[\p{Script=Devanagari}\p{Script=Kannada}\p{Script=Telugu}]/u,
  hi: /[\p{Script=Kannada}\p{Script=Telugu}]/u,
  kn: /[\p{Script=Devanagari}\p{Script=Telugu}]/u,
  te: /[\p{Script=Devanagari}\p{Script=Kannada}]/u,
}
/** Borrowed words that end in a bare consonant: a letter that follows without U+200C runs into it. */
const runsTogether: Partial<Record<Language, RegExp>> = {
  kn: /(ಫೋನ್|ಸ್ಟಾಕ್|ರಿಜಿಸ್ಟರ್|ಸಿಸ್ಟಮ್|ಆ್ಯಪ್|ಕ್ಯಾಪ್ಷನ್|ಫೈಲ್|ಬ್ರ್ಯಾಂಡ್|ಸೇಲ್ಸ್|ಸೇಲ್ಸ್\u200cಮನ್)[ಕ-ಹ]|ಅಪ್(ಡೇಟ್|ಲೋಡ್)/,
  te: /(ఫోన్|షీట్|గ్రూప్|స్టాక్|యాప్|టీమ్|సిస్టమ్|రిజిస్టర్|క్యాప్షన్|నంబర్|మేనేజర్|సేల్స్)[క-హ]|అప్(డేట్|లోడ్)/,
}

/** What stands so on papers, keys and bottles, whatever somebody reads. */
const latinWords = new Set(
  [
    'Brevanto BREVANTO Tivra AI Google reCAPTCHA Paytm PhonePe Pay Xiaomi Realme Oppo Vivo Autostart',
    'OTP SMS QR ID PDF Excel CSV JPG PNG WebP https v X A a Z STD TIN XXX XXXX',
    'MRP M.R.P ML ml MB KB px AM PM UPI GST TCS IFSC HSN SKU OD CC UP N.C GRAND TOTAL',
    'IMFL FL CL COMPOSITE CNG',
  ].flatMap((line) => line.split(' ')),
)
/** Of a shop's goods, banks and licences as they are written, and the word that a photo's caption is searched for. */
const isExample = /hint$|example$|^readAsBeerSheet$|^namesDoes$|^noSupplierYet$|^ifscRule$/i
/**
 * Marks and {names} are not words, and NaN appears where a text calculates with a mark. The ending
 * of the pattern keeps "M.R.P" in one piece.
 */
const latinIn = (text: string) => text.replace(/‹\d›|\{\w+\}|NaN/g, ' ').match(/[A-Za-z]+(?:\.[A-Z])*/g) ?? []

/**
 * A mark stands in for a value and can be found again in the sentence. `marksIn` reads a single
 * digit, so a text can have ten values at most.
 */
const mark = (index: number) => `‹${index}›`
const marksIn = (text: string) => text.match(/‹\d›/g) ?? []
/**
 * Sorted, because a translation may put its {names} in another order.
 */
const namesIn = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join()

/** The text with every value given, and with each value in turn being 0 and 1. */
function forms(text: Text, values: number): string[] {
  if (typeof text === 'string') return [text]
  const marks = Array.from({ length: values }, (_, index) => mark(index))
  // Two values give, after the general form, (0, ‹1›), (1, ‹1›), (‹0›, 0) and (‹0›, 1): two forms
  // for each value, in order. `faults` depends on this order.
  const counted = marks.flatMap((_, index) => [0, 1].map((count) => text(...marks.with(index, count as never))))
  return [text(...marks), ...counted]
}

function faults(letters: RegExp, language: Language, key: string, english: Text, text: Text | undefined): string[] {
  if (text === undefined) return ['is missing']
  // The number of values comes from English, so a translation that takes fewer parameters is still
  // called with all of them.
  const values = typeof english === 'string' ? 0 : english.length
  const [general = '', ...counted] = forms(text, values)
  const texts = [general, ...counted]
  // Only what English shows is demanded; a value that English itself leaves out may be missing
  // here too.
  const lost = marksIn(forms(english, values)[0]!).filter((value) => !general.includes(value))
  // Form 2 replaces value 1, as 2 / 2 is 1. That value may vanish, since a sentence for one may do
  // without the figure, but the others must stay.
  const lostByCount = counted.some((form, index) =>
    marksIn(general).some((value) => value !== mark(Math.floor(index / 2)) && !form.includes(value)),
  )
  return [
    texts.some((form) => !form.trim() || form.includes('undefined')) && 'is empty',
    (lost.length > 0 || lostByCount) && 'leaves out a value',
    key.includes('.') && namesIn(general) !== namesIn(String(english)) && 'has other {names} than English',
    texts.some((form) => letters.test(form)) && 'has letters of another language',
    texts.some((form) => runsTogether[language]?.test(form)) && 'lacks a \\u200c between a word and its ending',
    key.includes('.') && texts.includes(key) && 'shows its key',
  ].filter((fault) => fault !== false)
}

test('every text is there in every language, whole and with all its values', () => {
  const found = all.flatMap(({ language, areas }) =>
    allAreas.flatMap((area) => {
      // An area that a language lacks altogether gives undefined, and each of its texts is then
      // reported as missing.
      const texts = areas.get(area) as Area | undefined
      return Object.entries(english.areas.get(area) as Area).flatMap(([key, text]) => {
        return faults(foreignLetters[language], language, key, text, texts?.[key]).map(
          (fault) => `${area}, ${language}: ${key} ${fault}`,
        )
      })
    }),
  )
  expect(found).toEqual([])
})

test('who reads Hindi, Kannada or Telugu needs no Latin letters', () => {
  const found = all.flatMap(({ language, areas }) =>
    ['hi', 'kn', 'te'].includes(language)
      ? allAreas.flatMap((area) =>
          Object.entries(areas.get(area) as Area)
            .filter(([key]) => !isExample.test(key))
            .flatMap(([key, text]) =>
              latinIn(forms(text, typeof text === 'string' ? 0 : text.length)[0]!)
                .filter((word) => !latinWords.has(word))
                .map((word) => `${area}, ${language}: ${key} says "${word}"`),
            ),
        )
      : [],
  )
  // Only the general form is searched, so a Latin word said just for 0 or 1 goes unnoticed.
  expect(found).toEqual([])
})

test('a text that the server may replace has one home', () => {
  // Dotted keys of all areas share one map per language, where a second text under the same key
  // would replace the first.
  const keys = allAreas.flatMap((area) => Object.keys(english.areas.get(area)!).filter((key) => key.includes('.')))
  expect(keys.filter((key, index) => keys.indexOf(key) !== index)).toEqual([])
})

test('every second name leads to a text', () => {
  // A key that comes back unchanged has found no text.
  const lost = [...secondNames.keys()].filter((key) => textBySecondName(english, key) === key)
  expect([lost, textBySecondName(english, ''), textBySecondName(english, 'nav.unknown')]).toEqual([
    [],
    '?',
    'nav.unknown',
  ])
})
