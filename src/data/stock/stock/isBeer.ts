// What is beer. A shop's papers and pages divide their goods in five ways, each agreed for itself: they all stand here, so
// that none is taken for another, and none is written anew.

/** "Non Beer", "non_beer": all else. */
export const isNonBeer = (category: string): boolean => /non[ _-]?beer/i.test(category)

/** By the name of a category: for sizes, and for what is typed or photographed. */
export const isBeer = (category = ''): boolean => /beer|बीयर/i.test(category) && !isNonBeer(category)

/** What stands together on the shelves, and in the figures of a day. Strong beer is sold with the rest. */
export function isBeerOrWine(category: string): boolean {
  const kind = category.trim().toLowerCase()
  return ['beer', 'lager', 'ale', 'rtd'].includes(kind) || kind.includes('wine')
}

interface SoldGoods {
  readonly categoryName?: string | undefined
  readonly brandName?: string | undefined
  readonly productName?: string | undefined
}

/** By plain words, so that "pale" holds an "ale". */
const holdsOne = (text: string, words: readonly string[]) => words.some((word) => text.toLowerCase().includes(word))
const isOfKind = (category: string, kinds: readonly string[]) => !isNonBeer(category) && holdsOne(category, kinds)

const ON_RECEIPTS = ['beer', 'lager', 'ale', 'stout']
/** Some shops file these under no kind that says so. */
const BRANDS_ON_RECEIPTS =
  'kingfisher,budweiser,heineken,corona,carlsberg,tuborg,bira,amstel,foster,miller,stella,hoegaarden,bro code,haywards,knockout,godfather,kalyani,simba,white owl,medusa,breezer'.split(
    ',',
  )

/** A line of a sale's receipt. */
export const isBeerOnReceipt = ({ categoryName = '', productName = '' }: SoldGoods): boolean =>
  isOfKind(categoryName, ON_RECEIPTS) || holdsOne(productName, BRANDS_ON_RECEIPTS)

const IN_CALENDAR = [...ON_RECEIPTS, 'pilsner']
const BRANDS_IN_CALENDAR =
  'beer,lager,kingfisher,budweiser,heineken,carlsberg,tuborg,foster,corona,bira,haywards'.split(',')

/** A line of a sale, as the calendar of sales counts bottles. */
export const isBeerInCalendar = ({ categoryName = '', brandName = '', productName = '' }: SoldGoods): boolean =>
  isOfKind(categoryName, IN_CALENDAR) || holdsOne(`${brandName} ${productName}`, BRANDS_IN_CALENDAR)

/** A group of the printed register: the trade has only this one and foreign liquor. */
export const isBeerInPrint = (category: string): boolean =>
  ['beer', 'wine', 'pint'].includes(category.trim().toLowerCase())
