import { formatWholeRupees } from '#core/money/rupees.ts'
import type { MaalMel } from '#data/stock/stock-setup/ReviewProduct.ts'

/** One line of a photographed register, as somebody checks it before it is sent. */
export interface OcrReviewRow {
  readonly id: string
  readonly name: string
  /** As read; may be empty. */
  readonly sizeText: string
  /** 0: nobody knows. */
  readonly sizeMl: number
  /** undefined: nobody has counted them. */
  readonly quantity: number | undefined
  /** In rupees, of one bottle. */
  readonly rate: number
  /** It needs a look. */
  readonly dekho: boolean
  readonly mel: MaalMel
  /** The catalog's own name. */
  readonly officialName?: string | undefined
  /** Nothing could be read in it. */
  readonly blank?: boolean
}

const UNITS = ['', 'ml', 'l', 'ltr', 'litre', 'liter', 'pcs', 'pc', 'mls']

/** A size or a few signs in the place of a name: "750 ML", "--". A letter of any other script makes it a name. */
const isNoise = (name: string): boolean =>
  !/[\u0900-\u097f]|(?!\p{Script=Latin})\p{L}/u.test(name) && UNITS.includes(name.replace(/[^a-z]/gi, '').toLowerCase())

/** What somebody can check, beginning with what needs a look. */
export function listedRows<Row extends OcrReviewRow>(rows: readonly Row[]): readonly Row[] {
  const listed = rows.filter(({ blank, name }) => !blank && !isNoise(name))
  return [...listed.filter(({ dekho }) => dekho), ...listed.filter(({ dekho }) => !dekho)]
}

/** New goods are taken along only when somebody has said so. */
export const isSkipped = ({ mel, id }: OcrReviewRow, nayaChosen: ReadonlySet<string>): boolean =>
  mel === 'soochiMeNahi' && !nayaChosen.has(id)

/** The rows that count as stock once they are sent. */
export const rowsToSend = <Row extends OcrReviewRow>(
  rows: readonly Row[],
  nayaChosen: ReadonlySet<string>,
): readonly Row[] => listedRows(rows).filter((row) => (row.quantity ?? 0) >= 1 && !isSkipped(row, nayaChosen))

/** "750 ml · ₹1,200" */
export function describeRow({ sizeMl, sizeText, rate }: OcrReviewRow, sizeUnknown: string): string {
  const size = sizeMl >= 1 ? `${sizeMl} ml` : sizeText || sizeUnknown
  return rate > 0 ? `${size} · ${formatWholeRupees(rate)}` : size
}
