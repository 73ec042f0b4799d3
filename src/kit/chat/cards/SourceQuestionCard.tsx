/*
 * Shows a question with its ready answers and follows an answer on its way out. Two sources tell
 * how far it is: the local state handing covers the moment until onChoice settles, and from then
 * on myReply, which the parent passes in, tells of the message itself. Together they decide
 * whether the answers can be tapped and what statusOf says. A resolved question shows neither
 * answers nor status.
 */
import { useState } from 'react'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { SourceQuestion, SourceQuestionLanguage } from '#data/desk/questions/sourceQuestion.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, EditIcon, LanguageIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './QuestionCards.module.css'
import { type SourceQuestionWords, sourceQuestionWords } from './sourceQuestionWords.ts'

interface Props {
  question: SourceQuestion
  language: SourceQuestionLanguage
  onLanguage: (language: SourceQuestionLanguage) => void
  /** The user's own answer, also while it still waits to be sent. */
  myReply: Pick<ChatMessage, 'sendState'> | undefined
  /** Ends when the answer is safe on this phone; rejects when it can't be given. */
  onChoice?: (reply: string) => Promise<void>
  onTypeReply?: () => void
  testId?: string
}

/** What the desk asks about a photo, in one of three languages, with its answers to tap. */
export function SourceQuestionCard({ question, language, onLanguage, myReply, onChoice, onTypeReply, testId }: Props) {
  // Returns to idle once onChoice is fulfilled. From there it is the parent's myReply that keeps
  // the answers closed while the message waits.
  const [handing, setHanding] = useState<'idle' | 'sending' | 'failed'>('idle')
  const { text, choices } = question.copies[language]
  const words = sourceQuestionWords[language]
  // A failed reply counts as pending too: it is sent again from the chat, and a new answer here
  // would make a second one. After "sent" the answers open again.
  const isPending = myReply !== undefined && myReply.sendState !== 'sent'
  // A failed handing-over doesn't block, since nothing was kept and the user must be able to try
  // again.
  const canAnswer = handing !== 'sending' && !isPending
  const answer = async (reply: string) => {
    if (!onChoice) return
    // Set before the wait, so that a second tap finds the answers closed.
    setHanding('sending')
    // The rejection is taken here and turned into a status, so answer() itself doesn't reject when
    // onChoice does.
    await onChoice(reply).then(
      () => setHanding('idle'),
      () => setHanding('failed'),
    )
  }
  const status = statusOf(words, handing, myReply)
  return (
    <section lang={words.tag} data-testid={testId}>
      <header className={styles.head}>
        <span className={styles.headline} data-lines="1">
          {question.headline}
        </span>
        <LanguageButton language={language} onLanguage={onLanguage} />
      </header>
      <p className={styles.text}>{text}</p>
      {question.resolved ? (
        <p className={styles.resolved}>
          <CheckIcon width={16} />
          {words.resolved}
        </p>
      ) : (
        <>
          <div className={styles.answers}>
            {choices.map(({ id, label, reply }) => (
              <Tap
                key={id}
                className={styles.answer}
                testId={`source-choice-${id}`}
                onTap={canAnswer && onChoice ? () => answer(reply) : undefined}
              >
                {label}
              </Tap>
            ))}
            <Tap className={styles.answer} testId="source-type-reply" onTap={canAnswer ? onTypeReply : undefined}>
              <EditIcon width={16} />
              {words.typeReply}
            </Tap>
          </div>
          <p className={styles.status} role="status">
            {status}
          </p>
        </>
      )}
    </section>
  )
}

/**
 * The order matters. A failure to hand over comes first, as it is about the latest tap: if an
 * earlier reply was sent and a new one can't be queued, the user reads notQueued, not sent. A
 * failed message must be caught before the third line, which would call it still sending. With no
 * reply and nothing under way the result is undefined and the status stays empty.
 */
function statusOf(words: SourceQuestionWords, handing: string, myReply: Props['myReply']): string | undefined {
  if (handing === 'failed') return words.notQueued
  if (myReply?.sendState === 'failed') return words.notSent
  if (handing === 'sending' || (myReply && myReply.sendState !== 'sent')) return words.sending
  return myReply && words.sent
}

function LanguageButton({ language, onLanguage }: Pick<Props, 'language' | 'onLanguage'>) {
  const { chooseLanguage } = useTexts(commonTexts)
  const change = async () => {
    // The choices follow the keys of sourceQuestionWords, so a language added there appears here
    // too. Object.keys gives plain strings, hence the cast.
    const languages = Object.keys(sourceQuestionWords) as SourceQuestionLanguage[]
    const options = languages.map((value) => ({
      value,
      label: sourceQuestionWords[value].name,
      testId: `source-language-${value}`,
    }))
    const chosen = await choose({ title: chooseLanguage, options, selected: language })
    // Without a choice the language stays as it is.
    if (chosen) onLanguage(chosen)
  }
  return (
    <Tap className={styles.language} title="Translate" testId="source-question-language" data-reach onTap={change}>
      <LanguageIcon width={16} />
      {sourceQuestionWords[language].name}
    </Tap>
  )
}
