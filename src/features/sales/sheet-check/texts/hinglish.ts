/*
 * Hindi wording in Latin letters for the approval of a sheet, checked against the shape of the
 * English texts at compile time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approve: 'Manzoor karein',
  askApproval: 'Yeh parcha manzoor karein?',
  stockGoesDown: 'Manzoor karte hi stock ghat jaayega.',
  correctSheet: 'Parcha theek karein',
  correctOrFill: (received) =>
    `Ginti sudhaarein. Baad mein aayi botalein stock mein na hon, to pehle unhein «${received}» mein darj karein.`,
} satisfies SameAs<typeof en>
