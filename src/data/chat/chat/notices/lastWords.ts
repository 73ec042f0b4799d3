import { type NoticeFile, noticeSpeaker } from './Notices.ts'

/** What each subject's notices say. They come with the home, which shows the last words of each group. */
export const noticeFiles = import.meta.glob<NoticeFile>('/src/data/**/*.notices.ts', { eager: true })

/** What a message says where there is room for a line: a notice in the reader's language, anything else as written. */
export const lastWords = noticeSpeaker(noticeFiles)
