/** What a text tells of a bottle's size, however somebody has typed it: "750 ML", "1 Litre", "650ml Can", "2 x 180ml". */
interface BottleSize {
  /** Millilitres of one bottle; 0 when nobody can tell. */
  readonly ml: number
  /** What tells it from a single bottle of glass: "can", "pet", "tetra", "2x"; '' for nothing. */
  readonly pack: string
}

const NUMBER = String.raw`(?<number>[\d,]*\.?\d+)`
const PACKS = 'can|pet|tetra'
// Lists of sizes write "650MLCAN" and "750MLX12"; "75O ml" is no size, and "5 Lions" are none.
const END = String.raw`(?=x\s*\d|${PACKS}|[^\da-z]|$)`
const LITRES = 'लीटर|ಲೀಟರ್|లీటర్'
// Photographed pages make "mi" and "mt" of "ml".
// "1/2 L" is half a litre.
const SIZE = String.raw`(?<part>[13]/(?=[24]))?${NUMBER}\s*(?<unit>(?:m[lit]|cl|l(?:i?t|tr|it(?:re|er))?)s?|${LITRES})${END}`

const SIZED = new RegExp(SIZE, 'gi')
const UNITLESS = new RegExp(NUMBER + END, 'gi')
const IN_NAME = new RegExp(String.raw`[\s(·–-]*${SIZE}(?:[\s(·–-]*(?<pack>${PACKS})\b)?[\s).·–-]*`, 'gi')
const GAP = /[\s·–(-]+$/
const PACK = new RegExp(String.raw`\b(?:${PACKS})\b|\d+\s*x(?![a-z])|\bx\s*\d+`, 'g')

/** Of bottles that shops sell. */
const USUAL: readonly number[] = [60, 90, 180, 275, 330, 375, 500, 650, 700, 750, 1000]

const WORDS: readonly (readonly [ml: number, word: RegExp])[] = [
  [90, /^(nips?|np)$/],
  [180, /^(quart(er)?|qrt?)$/],
  [375, /^(half(bottle)?|hf)$/],
  [750, /^(full|fl|bottle|btl)$/],
  [1000, /^(litre|liter|ltr)$/],
]

export function readSize(text: string): BottleSize {
  const rest = text.toLowerCase().replace(SIZED, ' ')
  const pack = (rest.match(PACK) ?? []).join('').replace(/\s/g, '')
  const [sized] = text.matchAll(SIZED)
  if (sized) return { ml: sizedMl(sized.groups!), pack }
  const numbers = [...text.matchAll(UNITLESS)].map(([number]) => inMillilitres(number))
  const word = rest.replace(PACK, '').replace(/[\s()]/g, '')
  // Of "2x375" the larger one is the bottle, but not of "90 x 96", a case of nips.
  const usual = numbers.filter((number) => USUAL.includes(number))
  return {
    ml: Math.max(0, ...(usual.length > 0 ? usual : numbers)) || (WORDS.find(([, one]) => one.test(word))?.[0] ?? 0),
    pack,
  }
}

function sizedMl({ part, number = '', unit = '' }: Record<string, string | undefined>): number {
  if (part) return Math.round((Number.parseInt(part, 10) * inMillilitres('1', unit)) / Number(number))
  return inMillilitres(number, unit)
}

function inMillilitres(typed: string, unitTyped = 'ml'): number {
  // Of "1,000" it groups the digits, and "0,75" is how imported bottles are labelled.
  const number = Number(typed.replace(/,(?=\d{3}(?!\d))/g, '').replace(',', '.'))
  const unit = LITRES.includes(unitTyped) ? 'l' : unitTyped.toLowerCase()
  // Nobody sells 60 litres in one bottle: "90 l" and "1000 l" are millilitres.
  const isLitres = unit.startsWith('l') && number < 60
  return Math.round(isLitres ? number * 1000 : unit.startsWith('cl') ? number * 10 : number)
}

/** Whoever sorts thousands of goods asks often, and they have few sizes. */
const known = new Map<string, number>()

export function sizeMl(size: string): number {
  const ml = known.get(size) ?? readSize(size).ml
  known.set(size, ml)
  return ml
}

/** One key for "750", "750ML" and "0.75 L". */
export const sizeKey = (text: string): string => `${sizeMl(text) || text.toLowerCase().replace(/\s/g, '')}`

/** A can of 650 ml is another product than a bottle of 650 ml. */
export const packedSize = (text: string): string => `${sizeKey(text)} ${readSize(text).pack}`

/** A size as lists name it: "750 ML" is "750", "1 Ltr" is "1000". Words stay as they are. */
export const shortSize = (text: string): string => `${(/\d/.test(text) && sizeMl(text)) || text.trim()}`

/** "750 ML" and "750ml" stand once in a list, as the first one is written. */
export const eachSize = (sizes: readonly string[]): string[] =>
  [...new Map(sizes.toReversed().map((size) => [sizeKey(size), size])).values()].filter(Boolean)

/** As it is written there: "1 Ltr" of "Old Fort 1 Ltr"; '' when a name tells none. */
export const sizeInName = (name: string): string => name.match(SIZED)?.[0] ?? ''

/** "Old Fort 180", as people write it who have no time for the "ml"; '' for "Old Fort 12". */
export function usualSizeAtEnd(name: string): string {
  const [, number = ''] = /\s(\d+)\s*$/.exec(name) ?? []
  return USUAL.includes(Number(number)) ? `${number}ml` : ''
}

/**
 * A name beside its size: "Old Fort - 650ml (Can)" is "Old Fort Can", and "Old Fort 750" of 750 ml is "Old Fort". What is
 * nothing but a size stays.
 */
export function withoutSize(name: string, size = ''): string {
  const open = name.trim().replace(/\)$/, '')
  const isEnd = (end: string) =>
    end && open.toLowerCase().endsWith(end.toLowerCase()) && GAP.test(open.slice(0, -end.length))
  const end = [size.trim(), `${sizeMl(size) || ''}`].find(isEnd)
  const rest = end ? open.slice(0, -end.length) : name
  return tidy(rest.replace(IN_NAME, ' $<pack> ')).replace(GAP, '') || name
}

/** "Old Fort - 650ml (Can)" is "Old Fort". */
export const withoutSizeAndPack = (name: string): string => tidy(name.replace(IN_NAME, ' '))

/** As a row of a bill shows it. "XO 750ml" stays whole: nobody knows a brand by two letters. */
export function brandOnBill(name: string): string {
  const short = withoutSizeAndPack(name)
  return short.length >= 3 ? short : name
}

const NO_SIZE = /^(n\/?a|-*)$/i

/** The name tells its size, too: two bottles of one brand differ in nothing else. */
export function withSize(name: string, size: string): string {
  const written = size.trim()
  const isTold = sizeMl(size)
    ? sizeInName(name) || sizeMl(name) === sizeMl(size)
    : NO_SIZE.test(written) || name.toLowerCase().includes(written.toLowerCase())
  return isTold ? name : `${name} ${sizeLabel(size)}`
}

const tidy = (name: string) => name.replace(/\s+/g, ' ').trim()

/** Whole numbers first, by size. */
export function inSizeOrder(a: string, b: string): number {
  const [first, second] = [a, b].map((size) => (isWhole(size) ? Number(size) : Number.POSITIVE_INFINITY))
  if (first !== second) return first! < second! ? -1 : 1
  return a < b ? -1 : a > b ? 1 : 0
}

export const isWhole = (size: string): boolean => /^\d+$/.test(size)

/** As all screens write it, however somebody has typed it: "750 ML", "1000 ML", "650 ML can". Words stay, and so do packs of several. */
export function sizeLabel(size: string): string {
  const { ml, pack } = readSize(size)
  return /\d/.test(size) && ml && !pack.includes('x') ? `${ml} ML ${pack}`.trim() : size.trim()
}
