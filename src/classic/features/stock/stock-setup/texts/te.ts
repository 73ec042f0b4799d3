import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notAdded: (n, most) => `చేరని ఫోటోలు: ${n} — ఎక్కువలో ఎక్కువ ${most}`,
  bothSetsNeeded: 'రెండూ జోడించండి: బీర్ పేజీలు, మిగతా పేజీలు.',
  pagesNotSent: (set, pages) => `${set}, పేజీ నంబర్ ${pages}: వెళ్ళలేదు. ఇంటర్నెట్ చూసి మళ్ళీ ప్రయత్నించండి.`,
  stop: 'ఆపండి',
  changesAreKept: 'మీరు మార్చినవి ఒక రోజు వరకు ఈ ఫోన్\u200cలోనే ఉంటాయి.',
  changes: (n) => `మార్పులు: ${n}`,
  rowsTaken: (sent, taken) => `పంపిన వరుసలు: ${sent} · తీసుకున్నవి: ${taken}`,
  rowsNotRead: 'ఈ వరుసలు చదవలేకపోయాం:',
  // The word order differs from English, with the number at the end.
  moreRows: (n) => `+ ఇంకా ${n}`,
  pageNumber: (n) => `పేజీ ${n}`,
  match: 'సరిపోలిక',
  goodsOnShelf: 'దుకాణంలో ఉండి రిజిస్టర్\u200cలో లేని సరుకు.',
  otherGoods: 'వేరే సరుకు',
  remark: 'గమనిక',
  remarkHint: 'ఈ స్టాక్ గురించి ఏం గుర్తుంచుకోవాలి?',
  rowsToSave: (saved) => `సేవ్ అయ్యే వరుసలు: ${saved}`,
  rowsLeftOut: (n) => `వదిలినవి: ${n}`,
  waitsForApproval: 'పంపాం. మేనేజర్ ఆమోదం పెండింగ్.',
  draftIsGone: 'ఈ పని ఇక తెరుచుకోదు. ఫోటోలను మళ్ళీ చదివించండి.',
} satisfies SameAs<typeof en>
