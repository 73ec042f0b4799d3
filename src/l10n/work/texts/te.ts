/*
 * Holds the Telugu texts shared by screens behind the sign-in. Nouns beside a number change their
 * form, so the functions that count go through `plural` and choose between singular and plural.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  enter: 'రాయండి',
  takeAway: 'తీసేయండి',
  takeOut: 'తీసివేయండి',
  optional: '(కావాలంటే)',
  tryAgainNow: 'మళ్ళీ ప్రయత్నించండి',
  tryOnceMore: 'మళ్ళీ ప్రయత్నించండి',
  pleaseTryAgain: 'మళ్లీ ప్రయత్నించండి',
  loadMore: 'మరిన్ని చూడండి',
  couldNotSend: 'వెళ్లలేదు. మళ్ళీ ప్రయత్నించండి.',
  phoneNo: 'ఫోన్ నంబర్',
  quickActions: 'ఇప్పుడు చేయగలవి',
  cashAndBank: 'నగదు & బ్యాంక్',
  salesSummary: 'అమ్మకాల లెక్క',
  noStockSetUp: 'ఈ దుకాణం స్టాక్ ఇంకా నమోదు కాలేదు',
  lastChange: 'చివరి మార్పు',
  tasksForYou: (n) => `మీ కోసం · ${plural(n, `${n} పనులు`, '1 పని', '0 పనులు')}`,
  english: 'ఇంగ్లీష్',
  hindi: 'హిందీ',
  added: (value) => `${value} జోడించబడింది`,
  recorded: (item) => `${item} నమోదు చేశాం`,
  dotPair: (first, second) => `${first} · ${second}`,
  // Without a form for zero, 0 falls to the general one and gives "0 సరుకులు"; 1 gives "1 సరుకు".
  itemCount: (n) => plural(n, `${n} సరుకులు`, '1 సరుకు'),
  dashPair: (first, second) => `${first} – ${second}`,
  // The two counts are chosen apart, so singular and plural can stand side by side: 1 and 2 give
  // "1 సరుకు · 2 బాటిళ్లు".
  itemsAndBottles: (items, bottles) =>
    `${plural(items, `${items} సరుకులు`, '1 సరుకు', '0 సరుకులు')} · ${plural(bottles, `${bottles} బాటిళ్లు`, '1 బాటిల్', '0 బాటిళ్లు')}`,
  logIn: 'లాగిన్ అవ్వండి',
  sessionExpired: 'లాగ్ అవుట్ అయింది',
  sessionExpiredText: 'భద్రత కోసం మిమ్మల్ని లాగ్ అవుట్ చేశాం.\nదయచేసి మళ్ళీ లాగిన్ అవ్వండి.',
} satisfies SameAs<typeof en>
