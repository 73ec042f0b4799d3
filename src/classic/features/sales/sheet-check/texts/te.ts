/*
 * Telugu words for the rows of a sale sheet under check, held by `satisfies` to the keys of the
 * English set.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  count: 'సంఖ్య',
  correctAsItIs: 'ఉన్నది సరైనదే',
  valueIsCorrect: (value) => `${value} సరైనదే`,
  makeItValue: (value) => `${value} చేయండి`,
  stockAndSold: (stock, sold) => `స్టాక్ ${stock} · అమ్మకం ${sold}`,
  approve: 'ఆమోదించండి',
  sendBack: 'వెనక్కి పంపండి',
  // The number is part of both forms, since `plural` receives whole sentences.
  yellowRowsFirst: (rows) => plural(rows, `ముందు ${rows} పసుపు వరుసలు చూడండి`, 'ముందు 1 పసుపు వరుస చూడండి'),
  alreadyApproved: 'ఇప్పటికే ఆమోదించారు; ఇక దీన్ని యజమాని మాత్రమే మార్చగలరు',
} satisfies SameAs<typeof en>
