/*
 * Hindi in Latin letters for the rows of a sale sheet under check, held by `satisfies` to the keys
 * of the English set.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  count: 'Ginti',
  correctAsItIs: 'Jaisi hai, sahi hai',
  valueIsCorrect: (value) => `${value} sahi hai`,
  makeItValue: (value) => `${value} lagaayein`,
  // Both values arrive as finished text, so nothing is formatted here.
  stockAndSold: (stock, sold) => `stock ${stock} · bikri ${sold}`,
  approve: 'Manzoor karein',
  sendBack: 'Wapas bhejein',
  yellowRowsFirst: (rows) => plural(rows, `Pehle ${rows} peeli panktiyan dekhein`, 'Pehle 1 peeli pankti dekhein'),
  alreadyApproved: 'Manzoor ho chuka hai; ab badlav sirf maalik se hoga',
} satisfies SameAs<typeof en>
