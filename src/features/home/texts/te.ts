import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  workspaces: 'పని పేజీలు',
  workspaceIsComing: (name) => `${name}: ఈ పేజీ ఇంకా లేదు.`,
  'group.pick_chat': 'ఒక సంభాషణ ఎంచుకోండి',
  'group.pick_chat_hint': 'దుకాణం గ్రూపులు, బృందం చాట్\u200cలు జాబితా పక్కనే ఇక్కడ తెరుచుకుంటాయి.',
  shopAccounts: 'దుకాణం లెక్కలు',
  groupsAndPeople: 'గ్రూపులు, వ్యక్తులు',
  noChats: 'ఇంకా చాట్\u200cలు లేవు.',
  noGroupYet: 'ఇంకా గ్రూప్ లేదు',
  noMessagesYet: 'ఇంకా సందేశాలు లేవు',
  photo: 'ఫోటో',
  file: 'ఫైల్',
  messageHidden: 'ఈ సందేశం తీసేశారు',
  nameAndText: (name, text) => `${name}: ${text}`,
  showAll: 'అన్నీ చూపించండి',
  unreadCount: (n) => `${n} చదవనివి`,
  muted: 'శబ్దం ఆపారు',
  // The noun changes with the count, అమ్మకాలు for many and అమ్మకం for one, so even this short text
  // needs plural.
  salesWait: (n) => plural(n, `మీ కోసం · ${n} అమ్మకాలు`, 'మీ కోసం · 1 అమ్మకం'),
  salesWaitExplained: (n) => plural(n, `${n} అమ్మకాలు మీ ఆమోదం కోసం ఆగి ఉన్నాయి`, '1 అమ్మకం మీ ఆమోదం కోసం ఆగి ఉంది'),
  whoseSales: 'ఏ దుకాణం అమ్మకాలు?',
  // Only the word for people changes; the verb is the same in both.
  cashAsked: (n) => plural(n, `${n} మంది మిమ్మల్ని నగదు అడిగారు`, '1 వ్యక్తి మిమ్మల్ని నగదు అడిగారు'),
  cashAskedHint: 'ఇవ్వడానికి లేదా నిరాకరించడానికి తెరవండి',
  groupNotFound: 'ఈ చాట్ దొరకలేదు. అది మూసివేసి ఉండవచ్చు, లేదా మీరు ఇప్పుడు సభ్యులు కారు.',
  recordNotOpened: 'ఈ అమ్మకం తెరుచుకోలేదు.',
  shopHasNoGroup: 'ఈ దుకాణానికి ఇంకా గ్రూప్ లేదు.',
} satisfies SameAs<typeof en>
