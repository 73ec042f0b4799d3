import type { NoticeWords } from '#data/chat/chat/notices/NoticeWords.ts'
import { saleSheetNoticeTexts } from '../notices/texts/index.ts'
import { sheetMistakeTexts } from './texts/index.ts'

/** With the words for what can be wrong with a page. */
export const mistakeWords = (words: NoticeWords) => ({
  ...words,
  sheets: words.of(saleSheetNoticeTexts),
  mistakes: words.of(sheetMistakeTexts),
})

export type MistakeWords = ReturnType<typeof mistakeWords>
