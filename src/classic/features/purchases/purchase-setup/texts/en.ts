/*
 * Holds the English words for the start of a purchase entry, and their shape is what the other
 * languages are checked against. Texts that carry a count, a date or a label are functions, so
 * each language can put the value where its sentence needs it.
 */
import { plural } from '#l10n/texts.ts'

export default {
  title: 'Record a purchase',
  byHand: 'Type it in',
  fromPhotos: 'From photos',
  stockHere: 'What this shop has now. Tap to enter what came.',
  purchaseDate: (date: string) => `Purchase date: ${date}`,
  purchaseCount: (n: number) => plural(n, `${n} purchases`, '1 purchase'),
  photosRequired: 'Photos required',
  beerNeedsPhotos: (n: number) =>
    `${plural(n, `${n} Beer products created by AI Stock Setup still need`, '1 Beer product created by AI Stock Setup still needs')} a photo. Add them before starting this Beer AI purchase so every invoice/gate-pass item matches the right product.`,
  othersNeedPhotos: (n: number) =>
    `${plural(n, `${n} non-beer products created by AI Stock Setup still need`, '1 non-beer product created by AI Stock Setup still needs')} a photo. Add them before starting this non-beer AI purchase so every invoice/gate-pass item matches the right product.`,
  // The label is handed in by the caller, so the sentence can quote the choice just as it is
  // worded there.
  goesWithoutPhotos: (byHand: string) => `«${byHand}» goes without them.`,
  addPhotos: 'Add photos',
}
