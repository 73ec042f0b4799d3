/*
 * Lists the days that have questions, by date, and leads into a single one. One Load holds the
 * list; the waiting days, the counts on the chips and the cards all derive from it at each render.
 * It loads when the screen appears, on a pull to refresh, on a retry and after a day was opened.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Load } from '#core/async/Load.ts'
import { isWaiting, type SawaalDin } from '#data/day-queries/SawaalDin.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { DinCard } from './DinCard.tsx'
import { LoadFailed } from './LoadFailed.tsx'
import styles from './queries.module.css'
import { queryDate } from './queryDate.ts'
import { type SuchiInput, sawaalDinScreen } from './screens.ts'

export default observer(function SawaalSuchiScreen({ seva, close }: ScreenProps<SuchiInput>) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  // The initializer runs once, so the same Load lives through all renders and the effect below
  // doesn't start over.
  const [list] = useState(() => new Load(app, () => seva.dinSuchi()))
  const [shown, setShown] = useState<'open' | 'all'>('open')
  useEffect(() => void list.load(), [list])

  const days = list.value ?? []
  const waiting = days.filter(isWaiting)
  // What was done on the day's screen may change whether it still waits, so the list is read again
  // once that screen has ended.
  const openDay = async ({ shopId, date, shopName }: SawaalDin) => {
    await open(sawaalDinScreen, { seva, shopId, date, shopName })
    await list.load()
  }
  // The count belongs to the chip's own filter, whichever is picked: with 5 days of which 2 wait,
  // the chips end in 2 and 5.
  const chip = (value: 'open' | 'all', count: number) => ({
    value,
    label: `${configText(`dq.filter.${value}`)} · ${count}`,
    testId: `sawaal-chhanni-${value}`,
  })
  return (
    <Page
      look="v2"
      pad="12px 16px 24px"
      top={
        <V2Header
          title={configText('dq.title')}
          subtitle={configText('dq.list.sub.chuna')}
          onBack={() => close()}
          backTestId="sawaal-suchi-back"
        />
      }
      onRefresh={list.load}
    >
      <ChoiceChips
        look="v2"
        items={[chip('open', waiting.length), chip('all', days.length)]}
        value={shown}
        onPick={setShown}
      />
      {days.length === 0 && !list.value && !list.hasFailed ? (
        <div className={styles.middle}>
          <Ring />
        </div>
      ) : days.length === 0 && list.hasFailed ? (
        <LoadFailed onRetry={list.load} />
      ) : (
        <Days
          days={shown === 'open' ? waiting : days}
          nothing={configText(days.length > 0 ? 'dq.empty.open' : 'dq.empty')}
          onTap={openDay}
        />
      )}
    </Page>
  )
})

interface DaysProps {
  days: readonly SawaalDin[]
  nothing: string
  onTap: (day: SawaalDin) => Promise<void>
}

/**
 * The caller chooses the text for an empty list: with days there but none waiting it differs from
 * having no days at all.
 */
const Days = observer(function Days({ days, nothing, onTap }: DaysProps) {
  const app = useApp()
  if (days.length === 0) return <p className={styles.middle}>{nothing}</p>
  // Groups stand in the order in which their date first occurs, so the list's own order decides.
  // Days dated B, A, B give two sections, B with two cards and then A. Within a section the shop
  // id is the key, so a shop may occur once per date.
  return [...Map.groupBy(days, ({ date }) => date)].map(([date, ofDate]) => (
    <section key={date}>
      <h2 className={styles.heading}>{queryDate(app.get(Bhasha), date, app.platform.clock.now())}</h2>
      <div className={styles.list}>
        {ofDate.map((day) => (
          <DinCard key={day.shopId} day={day} onTap={() => onTap(day)} />
        ))}
      </div>
    </section>
  ))
})
