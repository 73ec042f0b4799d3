import { computed } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { readSourceQuestion } from '#data/desk/questions/readSourceQuestion.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { SourceQuestionCard } from '#kit/chat/cards/SourceQuestionCard.tsx'
import { useApp } from '#l10n/useApp.ts'
import { questionsOf } from './GroupQuestions.ts'

export interface QuestionProps {
  message: ChatMessage
  group: OpenGroup
}

/** What the desk asks in this message, with what has become of the answer. */
export default observer(function AskedQuestion({ message, group }: QuestionProps) {
  const questions = questionsOf(group, useApp())
  const question = readSourceQuestion(message)
  const { id } = message
  // Through a value of its own: else each new message would draw all questions anew.
  const myReply = useMemo(() => computed(() => questions.answers.get(id)), [questions, id])
  return (
    question && (
      <SourceQuestionCard
        question={question}
        language={questions.languageOf(id)}
        onLanguage={(language) => questions.speak(id, language)}
        myReply={myReply.get()}
        onChoice={questions.isMoving ? undefined : (reply) => questions.answer(id, reply)}
        onTypeReply={() => group.answer(message)}
        testId={`source-question-${id}`}
      />
    )
  )
})
