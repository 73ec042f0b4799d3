/*
 * Draws the strip over the photo: a mark for each question, the way out, the shop with date and
 * photo number, the position, and the button for the whole page. Everything shown about the
 * questions is read from JawabState, so it follows when he moves on or when an answer replaces the
 * day. Both taps are passed to the caller.
 */
import { observer } from 'mobx-react-lite'
import { ServerClock } from '#core/server/ServerClock.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon, PaperIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './JawabHeader.module.css'
import type { JawabState } from './JawabState.ts'
import { queryDate } from './queryDate.ts'

interface Props {
  jawab: JawabState
  onLeave: () => void
  onWholePage: () => void
}

/** Over the photo: how far he is, and of which day. */
export const JawabHeader = observer(function JawabHeader({ jawab, onLeave, onWholePage }: Props) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const { configText } = bhasha
  // index counts from 0, so index 2 of 7 keys is shown as 3 of 7. A new day may no longer hold the
  // question of a key: its mark then isn't done, and the photo number falls back to 0. The marks
  // use undefined instead of false because React would write a data attribute as "false", and a
  // selector for its presence would still match.
  const { day, keys, index, question } = jawab
  const date = queryDate(bhasha, day.date, app.get(ServerClock).now())
  return (
    <header className={styles.header}>
      <div className={styles.progress}>
        {keys.map((key, place) => (
          <span
            key={key}
            data-now={place === index || undefined}
            data-done={jawab.questionAt(place)?.answer !== undefined || undefined}
          />
        ))}
      </div>
      <div className={styles.row}>
        <Tap
          className={styles.round}
          aria-label={configText('dq.back_to_list')}
          testId="sawaal-band-jawab"
          onTap={onLeave}
        >
          <CloseIcon />
        </Tap>
        <div className={styles.words}>
          <h1 data-lines="2">{day.shopName}</h1>
          <p>
            {date} · {configText('dq.photo', { n: question?.photo ?? 0 })}
          </p>
        </div>
        <span className={styles.position}>{configText('dq.of', { i: index + 1, n: keys.length })}</span>
        <Tap
          className={styles.round}
          aria-label={configText('dq.whole_page')}
          testId="sawaal-poora"
          onTap={onWholePage}
        >
          <PaperIcon />
        </Tap>
      </div>
    </header>
  )
})
