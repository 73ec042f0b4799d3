import { plural } from '#l10n/texts.ts'

export default {
  title: 'Record a purchase',
  byHand: 'Type it in',
  fromPhotos: 'From photos',
  english: 'English',
  beer: 'Beer',
  stockHere: 'What this shop has now. Tap to enter what came.',
  purchaseDate: (date: string) => `Purchase date: ${date}`,
  purchaseCount: (n: number) => plural(n, `${n} purchases`, '1 purchase'),
}
