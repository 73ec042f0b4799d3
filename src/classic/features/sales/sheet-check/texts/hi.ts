/*
 * Hindi words for the rows of a sale sheet under check, held by `satisfies` to the keys of the
 * English set.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  count: 'गिनती',
  correctAsItIs: 'जैसी है, सही है',
  valueIsCorrect: (value) => `${value} सही है`,
  makeItValue: (value) => `${value} लगाएँ`,
  stockAndSold: (stock, sold) => `स्टॉक ${stock} · बिक्री ${sold}`,
  approve: 'मंज़ूर करें',
  sendBack: 'वापस भेजें',
  // The parameter has no type of its own; it comes from the English signature.
  yellowRowsFirst: (rows) => plural(rows, `पहले ${rows} पीली पंक्तियाँ देखें`, 'पहले 1 पीली पंक्ति देखें'),
  alreadyApproved: 'मंज़ूर हो चुका है; अब बदलाव सिर्फ़ मालिक से होगा',
} satisfies SameAs<typeof en>
