/*
 * Shows where a day's questions stand once he is through with them, and offers the next step. If
 * some are left, it gives their number and the way back to the list. If none are left and the day
 * isn't closed yet, it also offers the closing screen. Each way out hands a day to close, so the
 * caller gets a day back in any case.
 */
import { answeredCount, type SawaalDinPoora } from '#data/desk/day-queries/SawaalDinPoora.ts'
import type { SawaalSeva } from '#data/desk/day-queries/SawaalSeva.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { CheckCircleIcon, WaitingIcon } from '#kit/icons.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './JawabFinish.module.css'
import { SaleClosesInChat } from './SaleClosesInChat.tsx'
import { sawaalBandScreen } from './screens.ts'

interface Props {
  day: SawaalDinPoora
  seva: SawaalSeva
  close: (day: SawaalDinPoora) => void
}

/** Nothing is left to answer here. */
export function JawabFinish({ day, seva, close }: Props) {
  const { configText } = useApp().get(Bhasha)
  // Counts the whole day, while JawabState finishes by its own keys alone. A question outside
  // those keys can therefore still be open: 5 asked and 3 answered leave 2.
  const asked = day.questions.length
  const answered = answeredCount(day)
  const left = asked - answered
  const Icon = left > 0 ? WaitingIcon : CheckCircleIcon
  // Hands back the day as it came. The closing screen may return a newer one; if it is left
  // without a result, this same day is used.
  const leave = () => close(day)
  return (
    <V2Page pad="24px 16px" title={day.shopName} onBack={leave}>
      <div className={styles.finish}>
        <Icon className={styles.icon} data-open={left > 0 || undefined} />
        <h2>{left > 0 ? configText('dq.left', { n: left }) : configText('dq.all_done')}</h2>
        <p>{configText('dq.day.progress', { a: answered, n: asked })}</p>
        {left === 0 && <SaleClosesInChat />}
        {left === 0 && !day.close && (
          <V2Button
            minHeight={54}
            label={configText('dq.go_close')}
            testId="sawaal-band-chalo"
            onTap={async () => close((await open(sawaalBandScreen, { seva, day })) ?? day)}
          />
        )}
        <V2Button
          outlined
          minHeight={54}
          label={configText('dq.back_to_list')}
          testId="sawaal-suchi-wapas"
          onTap={leave}
        />
      </div>
    </V2Page>
  )
}
