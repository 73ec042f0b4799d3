/*
 * Maps two kinds of chat message to what is shown with them: a card that asks a question, or a
 * button for a report. A message that can't be read as its kind gives a falsy value instead.
 */
import { extractionReportLink } from '#data/desk/questions/extractionReport.ts'
import { readSourceQuestion } from '#data/desk/questions/readSourceQuestion.ts'
import type { MessageCards } from '#features/chat/chat/screens.ts'
import { ReportAction } from '#kit/chat/cards/ReportAction.tsx'
import { definePiece } from '#kit/stack/definePiece.tsx'
import type { QuestionProps } from './questions/AskedQuestion.tsx'

/**
 * The import stands inside a function, which leaves it to definePiece when the card's code is
 * loaded.
 */
const AskedQuestion = definePiece<QuestionProps>(() => import(`./questions/AskedQuestion.tsx`))

export default {
  source_confirmation_question: (message, group) =>
    readSourceQuestion(message) && { isQuestion: true, card: <AskedQuestion message={message} group={group} /> },
  extraction_review_report: (message) => {
    const link = extractionReportLink(message)
    return link !== undefined && { buttons: <ReportAction messageId={message.id} link={link} /> }
  },
} satisfies MessageCards
