/*
 * Hindi wording for the approval of a sheet; satisfies rejects it if a key of the English texts is
 * lacking.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approve: 'मंज़ूर करें',
  askApproval: 'यह पर्चा मंज़ूर करें?',
  stockGoesDown: 'मंज़ूर करते ही स्टॉक घट जाएगा।',
  correctSheet: 'पर्चा ठीक करें',
  correctOrFill: (received) => `गिनती सुधारें। बाद में आई बोतलें स्टॉक में न हों, तो पहले उन्हें «${received}» में दर्ज करें।`,
} satisfies SameAs<typeof en>
