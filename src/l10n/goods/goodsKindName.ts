import type { TextsOf } from '#l10n/texts.ts'
import type { goodsKindTexts } from './texts/index.ts'

const KINDS = new Map([
  ['beer', 'beer'],
  ['lager', 'lager'],
  ['whisky', 'whisky'],
  ['rum', 'rum'],
  ['vodka', 'vodka'],
  ['gin', 'gin'],
  ['brandy', 'brandy'],
  ['wine', 'wine'],
  ['wine - red', 'redWine'],
  ['wine - white', 'whiteWine'],
  ['country liquor', 'countryLiquor'],
  ['foreign liquor', 'foreignLiquor'],
  ['imfl', 'imfl'],
  ['other', 'other'],
] as const)

/**
 * The category of some goods as the reader knows it: the server names all in English. Only the name itself is compared or
 * kept, and a shop's own categories stand as somebody has written them.
 */
export function goodsKindName(t: TextsOf<typeof goodsKindTexts>, name: string): string {
  const kind = (KINDS as ReadonlyMap<string, keyof typeof t>).get(name.trim().toLowerCase())
  return kind ? t[kind] : name
}
