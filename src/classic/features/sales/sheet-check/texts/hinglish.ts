import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  count: 'गिनती',
  correctAsItIs: 'जैसी है सही',
  valueIsCorrect: (value) => `${value} sahi hai`,
  makeItValue: (value) => `${value} lagaayein`,
  stockAndSold: (stock, sold) => `stock ${stock} · bikri ${sold}`,
  approve: 'मंज़ूर करें',
  sendBack: 'वापस भेजें',
  yellowRowsFirst: (rows) => plural(rows, `पहले ${rows} पीली पंक्तियाँ देखें`, 'पहले 1 पीली पंक्ति देखें'),
  alreadyApproved: 'मंज़ूर हो चुका है; अब बदलाव मालिक के सुधार से होगा',
} satisfies SameAs<typeof en>
