import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Photo ka sandarbh jaanchein',
  scope: 'Sirf photo ka sandarbh pusht hoga. Cash, stock aur din band karne ki sthiti nahi badlegi.',
  recorded: 'Darj rakam',
  answer: 'Aapka saheja jawab',
  publish: 'Jaanch ke liye bhejein',
  confirm: 'Is saheje jawab ki pushti karein',
  reply: 'Jawab dene group mein lautein',
  ready: 'Asli photo aur darj rakam jaanchein.',
  routed_to_desk: 'Jaanch ke liye Desk Support ko bheja gaya. Aapke group mein sawal nahi bheja gaya.',
  published: 'Sawal group mein saheja gaya. Wahin usi sawal ka jawab dein.',
  confirmed: 'Photo ka sandarbh pusht hua. Cash aur din band karne ki sthiti nahi badli.',
  loading: 'Sandarbh ki jaanch ho rahi hai…',
  disabled: 'Yeh suvidha uplabdh nahi hai.',
  changed: 'Login ya photo badal gayi hai. Phir kholein.',
  held: 'Srot ki jaanch baaki hai. Pushti nahi hui.',
  nightSays: (answered: string, recorded: string) =>
    `Aapka jawab ${answered} hai, raat ke form mein ${recorded} likha hai.`,
  recordSays: (answered: string, recorded: string) => `Aapka jawab ${answered} hai, darj rakam ${recorded} hai.`,
  nightForm: 'Raat ka form',
  forbidden: 'Aap is sandarbh ki pushti nahi kar sakte.',
  unavailable: 'Sandarbh nahi khula. Phir padhkar dekhein.',
  reload: 'Phir kholein',
  doesItShow: 'Kya photo mein yahi rakam hai?',
  paidFromCash: 'Kya yeh kharch aapke nakad se hua?',
  goOn: 'Aage badhein',
} satisfies SameAs<typeof en>
