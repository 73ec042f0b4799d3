/*
 * A page of samples that shows the question cards side by side in their different states. Two
 * pieces of state serve them: the number chosen on the slip's card, and one language that the
 * source question cards share, so changing it on one changes it on the others. Answers go nowhere;
 * they come back as a snack.
 */
import { useState } from 'react'
import type { SourceQuestion, SourceQuestionCopy, SourceQuestionLanguage } from '#data/desk/questions/sourceQuestion.ts'
import { snack } from '#kit/stack/snack.ts'
import { readParchaQuestion } from '#unopened/chat/chat/ParchaQuestion.ts'
import { ParchaQuestionCard } from '#unopened/kit/chat/cards/ParchaQuestionCard.tsx'
import { SourceQuestionCard } from './SourceQuestionCard.tsx'

/**
 * The reader may find no question in a text, hence the mark at the end: these lines must keep a
 * form it understands, or the first card gets nothing to show.
 */
const slip = readParchaQuestion(
  [
    'Q12 · Sri Venkateshwara Traders · 5 March',
    'पर्चे पर Mayurgarh 180 की कितनी पेटी लिखी हैं?',
    '1) 12 पेटी',
    '2) 17 पेटी, जिनमें से पाँच पिछले हफ़्ते की रसीद में भी लिखी हैं',
    '3) कुछ और',
    'जवाब ऐसे दें: Q12 1',
  ].join('\n'),
)!

/**
 * The ids row_12 and row_17 stay the same in each language, while label and reply change with it:
 * "botal" gives "12 botal".
 */
const copy = (text: string, label: string): SourceQuestionCopy => ({
  text,
  choices: [12, 17].map((count) => ({ id: `row_${count}`, label: `${count} ${label}`, reply: `${count} ${label}` })),
})
const question: SourceQuestion = {
  headline: 'Balaji Wines Main Road · Parcha · Pankti 7',
  resolved: false,
  copies: {
    hindi: copy('पंक्ति 7 में 12 बोतल बिकीं या 17?', 'बोतल'),
    hinglish: copy('Pankti 7 mein 12 botal biki ya 17?', 'botal'),
    english: copy('Row 7: were 12 bottles sold, or 17?', 'bottles'),
  },
}

/** What the desk asks in messages. No group shows the question about a slip yet. */
export default function QuestionCards() {
  const [chosen, choose] = useState<number>()
  const [language, speak] = useState<SourceQuestionLanguage>('hindi')
  // Spread into the source question cards, which then differ just by question, reply and whether a
  // choice can be given.
  const shared = { language, onLanguage: speak, onTypeReply: () => snack('Type a reply') }
  return (
    <main data-look="v2" style={{ display: 'grid', gap: 28, maxWidth: 344, padding: 12 }}>
      <ParchaQuestionCard question={slip} chosen={chosen} onAnswer={choose} />
      <SourceQuestionCard
        {...shared}
        question={question}
        myReply={undefined}
        onChoice={async (reply) => snack(reply)}
      />
      <SourceQuestionCard {...shared} question={question} myReply={{ sendState: 'queued' }} />
      <SourceQuestionCard {...shared} question={{ ...question, resolved: true }} myReply={undefined} />
    </main>
  )
}
