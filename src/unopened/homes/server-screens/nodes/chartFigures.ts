// biome-ignore-all lint/plugin/colourInCode: only that they differ counts

import { asNumber, asText } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { formatCompact, lakhs } from '#core/money/compactRupees.ts'
import { parseHexColor } from '#core/text/hexColor.ts'
import { formatDate } from '#core/time/dateText.ts'
import { dayOf } from '#core/time/readTime.ts'
import { recordsUnder, valueAt } from '#unopened/homes/server-screens/valueAt.ts'

/** Of series that nobody gave a colour. */
const PALETTE = (
  '#f44336 #e91e63 #9c27b0 #673ab7 #3f51b5 #2196f3 #03a9f4 #00bcd4 #009688 #4caf50 #8bc34a #cddc39 #ffeb3b #ffc107 ' +
  '#ff9800 #ff5722 #795548 #607d8b'
).split(' ')

/**
 * The last resort for bars, and for series whose given colour can't be read. Series without a
 * given colour take theirs from the palette.
 */
const USUAL = 'var(--navy)'
const MOST_LABELS = 6
const LONGEST_LABEL = 8

export interface Bar {
  readonly label: string
  readonly value: number
  readonly tone: string
}

/** Figures out of one answer, side by side. Nothing when they are all 0. */
export function barsOf(bars: readonly unknown[], data: JsonObject, color?: string): readonly Bar[] {
  const found = bars.filter(isJsonObject).flatMap((bar) => {
    const field = asText(bar.field)
    // A bar without a field has nothing to read and is dropped. One whose figure is missing stays
    // and counts as 0.
    if (!field) return []
    const value = asNumber(valueAt(data, field)) ?? 0
    return {
      label: asText(bar.label) ?? field,
      value,
      tone: parseHexColor(asText(bar.color), parseHexColor(color, USUAL)),
    }
  })
  // One figure other than 0 is enough to keep them all, and it may be negative.
  return found.some(({ value }) => value !== 0) ? found : []
}

export interface Series {
  readonly name: string
  readonly tone: string
  readonly values: readonly number[]
}

/**
 * `colors` belongs to `yFields` by position and may be shorter.
 */
interface Asked {
  readonly field?: string | undefined
  readonly xField: string
  readonly yFields: readonly string[]
  readonly colors: readonly string[]
}

/** Several figures of each record. Nothing without one above 0. */
export function seriesOf(data: JsonObject, { field, xField, yFields, colors }: Asked) {
  const records = recordsUnder(data, field)
  // `total_sales` becomes "Total Sales". The palette starts over when it runs out, so the
  // nineteenth series has the first colour again.
  const series: readonly Series[] = yFields.map((key, at) => ({
    name: key.replaceAll('_', ' ').replace(/\b\w/g, (letter) => letter.toUpperCase()),
    tone: colors[at] === undefined ? PALETTE[at % PALETTE.length]! : parseHexColor(colors[at], USUAL),
    values: records.map((record) => asNumber(record[key]) ?? 0),
  }))
  const values = series.flatMap((one) => one.values)
  // The 0 keeps the maximum from being -Infinity without values, and from falling below the axis
  // when all are losses. A highest value of 250 gives a top of 300; a highest of 0 gives 1, so the
  // scale has a height.
  const highest = Math.max(0, ...values)
  // Rounded up so that no more than six labels appear: 30 records give a step of 5 and labels at
  // 0, 5, 10, 15, 20 and 25. The others keep an empty text, so labels and values stay in line.
  const step = Math.ceil(records.length / MOST_LABELS)
  const labels = records.map((record, at) => (at % step === 0 ? shortLabel(asText(record[xField]) ?? '') : ''))
  // Losses alone are data, too: the chart, which begins at 0, reads them aloud.
  return values.some(Boolean) ? { series, labels, top: highest * 1.2 || 1 } : undefined
}

/** "07/03" for a date. */
function shortLabel(text: string): string {
  const day = dayOf(text)
  if (day) return formatDate(day, 'dd/MM')
  // "Groceries" has nine characters and becomes "Grocerie…"; eight still fit.
  return text.length > LONGEST_LABEL ? `${text.slice(0, LONGEST_LABEL)}…` : text
}

/** "1.5L", "12k", "999" */
export function axisAmount(value: number): string {
  const thousand = { from: 1000, dividedBy: 1000, decimals: 0, unit: 'k' }
  // The sign is taken off first, because the units begin at positive amounts: -12000 is written as
  // 12k with the minus put back in front.
  return (value < 0 ? '-' : '') + formatCompact(Math.abs(value), [lakhs(1), thousand])
}
