import { noticeFiles } from './lastWords.ts'
import { type NoticeFile, noticeSpeaker } from './Notices.ts'

/** Of notices that go on after their last words: all that they say. They come with the first group that is opened. */
const longNotices = import.meta.glob<NoticeFile>('/src/data/**/*.longNotices.ts', { eager: true })

/** What a message says to this reader: a notice in his language, anything else as it was written. */
export const displayText = noticeSpeaker(noticeFiles, longNotices)
