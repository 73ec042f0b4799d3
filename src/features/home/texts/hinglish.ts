/*
 * Gives the home's texts in Hindi written with Latin letters, under the keys of en.ts. The check
 * at the end compares their shape with the English ones and gives the parameters their types.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  workspaces: 'Kaam ke page',
  workspaceIsComing: (name) => `${name}: yeh page abhi nahi bana hai.`,
  'group.pick_chat': 'Koi baatcheet chunein',
  'group.pick_chat_hint': 'Dukaan ke group aur team ki chat yahin, list ke bagal mein khulti hain.',
  shopAccounts: 'Dukaan ka hisaab',
  groupsAndPeople: 'Group aur log',
  noChats: 'Abhi koi chat nahi.',
  noGroupYet: 'Abhi group nahi bana',
  noMessagesYet: 'Abhi koi message nahi',
  photo: 'Photo',
  file: 'File',
  messageHidden: 'Yeh message hata diya gaya',
  nameAndText: (name, text) => `${name}: ${text}`,
  showAll: 'Sab dikhayein',
  // The words after the number stay the same for one and for many, so plural isn't called.
  unreadCount: (n) => `${n} bina padhe`,
  muted: 'Awaaz band',
  salesWait: (n) => `Aapke liye · ${n} bikri`,
  // The verb changes with the count: "kar rahi hain" for 2, "kar rahi hai" for 1.
  salesWaitExplained: (n) =>
    plural(n, `${n} bikri aapki manzoori ka intezaar kar rahi hain`, '1 bikri aapki manzoori ka intezaar kar rahi hai'),
  whoseSales: 'Kis dukaan ki bikri?',
  cashAsked: (n) => plural(n, `${n} logon ne aapse nakad maanga hai`, '1 vyakti ne aapse nakad maanga hai'),
  cashAskedHint: 'Dene ya mana karne ke liye kholein',
  groupNotFound: 'Yeh chat nahi mili. Shayad band ho gayi hai, ya aap ab member nahi hain.',
  recordNotOpened: 'Yeh bikri nahi khuli.',
  shopHasNoGroup: 'Is dukaan ka group abhi nahi bana.',
} satisfies SameAs<typeof en>
