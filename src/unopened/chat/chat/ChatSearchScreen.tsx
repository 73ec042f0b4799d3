/*
 * Searches the messages of one group and closes with the message that was tapped. A SearchState
 * made on mounting holds the field's text, the searched word and the load of the hits; the form
 * writes to it and starts the search, and the page redraws as an observer. LoadView leads through
 * waiting, failure and an empty result, and Hits draws what was found. The field shows `text`,
 * while results are keyed, named and marked by `word`.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { formatClock12h } from '#core/time/clockText.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { ChatDayLabel } from '#kit/chat/timeline/ChatDayLabel.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { BackArrowIcon, CloseIcon, NothingFoundIcon, SearchIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { OlderAvatar } from '#unopened/kit/avatar/OlderAvatar.tsx'
import styles from './ChatSearchScreen.module.css'
import { markedParts, SearchState } from './SearchState.ts'
import type { SearchedGroup } from './screens.ts'

/**
 * Serves as the placeholder and as the accessible name, because the field has no visible label.
 */
const HINT = 'Is chat me dhoondho'
/**
 * Takes the place of the title in two views: over an empty result, and on the starting page while
 * there are no hits.
 */
const TOO_SHORT = 'Kam se kam do akshar likhiye'

/**
 * ChatMessage in the props' type is the result of the screen: close is passed down as onPick, so
 * whoever opened the search receives the tapped message. The back button leaves by the same close.
 */
export default observer(function ChatSearchScreen(props: ScreenProps<SearchedGroup, ChatMessage>) {
  const { groupId, groupName, close } = props
  const app = useApp()
  const { back, retry } = useTexts(commonTexts)
  // The initializer runs on the first render only, so typed text and hits survive later renders,
  // and the state stays tied to the groupId it was made with.
  const [state] = useState(() => new SearchState(app, groupId))
  // The arrow function returns state.end without calling it, which makes it the cleanup: it runs
  // when the screen goes away. React calls it without the state in front, so end must be bound,
  // and so must the search and clear given to the buttons.
  useEffect(() => state.end, [state])
  const { text, hits, word, isTooShort } = state
  const bar = (
    <form
      className={styles.bar}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew, losing the
        // search.
        event.preventDefault()
        state.search()
      }}
    >
      <IconButton
        label={back}
        icon={<BackArrowIcon width={24} />}
        tone="currentcolor"
        testId="older-search-back"
        onTap={close}
      />
      <input
        // biome-ignore lint/a11y/noAutofocus: the screen was opened to search
        autoFocus
        inputMode="search"
        enterKeyHint="search"
        autoComplete="off"
        aria-label={HINT}
        placeholder={HINT}
        data-testid="older-search"
        value={text}
        onChange={(event) => state.write(event.target.value)}
      />
      {text.trim() && (
        <IconButton
          label="Saaf karo"
          icon={<CloseIcon width={22} />}
          tone="currentcolor"
          testId="older-search-clear"
          onTap={state.clear}
        />
      )}
      <IconButton
        label="Dhoondho"
        icon={<SearchIcon width={24} />}
        tone="currentcolor"
        testId="older-search-go"
        onTap={hits?.isLoading ? undefined : state.search}
      />
    </form>
  )
  // Until there are hits the page explains how to search. After that, the key mounts LoadView anew
  // for another word, so nothing it remembered about the earlier one is carried over.
  return (
    <Page top={bar}>
      {hits ? (
        <LoadView
          key={word}
          of={hits}
          skeleton={
            <p className={styles.waiting} role="status">
              <Ring size={24} />
            </p>
          }
          failed={failureText(app.get(Bhasha), hits.failure, 'Dhoondhne me dikkat')}
          retry={retry}
          empty={
            <StateView
              kind="noResults"
              icon={<NothingFoundIcon width={48} />}
              title={isTooShort ? TOO_SHORT : 'Kuchh nahi mila'}
              text={`"${word}" is chat me kahin nahi mila.\nDoosre shabd se koshish karo.`}
              testId="older-search-none"
            />
          }
        >
          {(found) => <Hits found={found} word={word} onPick={close} />}
        </LoadView>
      ) : (
        <StateView
          icon={<SearchIcon width={48} />}
          title={isTooShort ? TOO_SHORT : `${groupName} me dhoondho`}
          text={
            <>
              Shabd likh kar dhoondho — jaise parche ka number,
              <br />
              kisi ka naam, ya koi baat jo yaad hai.
              <small className={styles.small}>
                Puraani baat bhi milti hai — natije server se aate hain, sirf khule hue message se nahi.
              </small>
            </>
          }
        />
      )}
    </Page>
  )
})

interface HitsProps {
  found: readonly ChatMessage[]
  /**
   * Marked in each body as it is found there.
   */
  word: string
  onPick: (message: ChatMessage) => void
}

/**
 * One hit is counted as "1 natija", other numbers as "5 natije". The rows keep the order in which
 * the messages were handed over.
 */
const Hits = ({ found, word, onPick }: HitsProps) => (
  <section data-testid="older-search-hits">
    <h2 className={styles.count}>{found.length === 1 ? '1 natija' : `${found.length} natije`}</h2>
    {found.map((message) => {
      // A message with an empty body has no text to mark, so a note about a photo or file stands
      // in its place; a sender without a name becomes a dash.
      const { id, senderId, senderName, body, createdAt } = message
      return (
        <Row
          key={id}
          lead={<OlderAvatar id={senderId} name={senderName} size={36} />}
          title={
            <span className={styles.words} data-lines="2">
              {body ? <Marked text={body} word={word} /> : <i>(photo / file)</i>}
            </span>
          }
          sub={
            <>
              {senderName || '—'} · <ChatDayLabel time={createdAt} /> · {formatClock12h(createdAt)}
            </>
          }
          chevron
          testId={`older-hit-${message.seq}`}
          onTap={() => onPick(message)}
        />
      )
    })}
  </section>
)

/**
 * Relies on markedParts putting plain text at even places and matches at odd ones: "Parcha 12 kal"
 * with "12" as "Parcha ", "12", " kal" marks place 1. A text that begins with the word therefore
 * needs an empty part in front, or the marks would fall on the wrong parts.
 */
const Marked = ({ text, word }: { text: string; word: string }): ReactNode =>
  // biome-ignore lint/suspicious/noArrayIndexKey: the parts of one text never move
  markedParts(text, word).map((part, at) => (at % 2 ? <mark key={at}>{part}</mark> : part))
