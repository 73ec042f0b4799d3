/*
 * Lists the days that have questions, under a heading for each date, and opens a day on a tap. One
 * load supplies everything; the chips merely choose between the days that still need an answer and
 * all of them. When an opened day closes, the list is loaded again so that its counts follow.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Load } from '#core/async/Load.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { needsAnswer, type SawaalDin } from '#data/desk/day-queries/SawaalDin.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { DinCard } from './DinCard.tsx'
import { failedWords } from './failedWords.ts'
import styles from './queries.module.css'
import { queryDate } from './queryDate.ts'
import { SaleClosesInChat } from './SaleClosesInChat.tsx'
import { type SuchiInput, sawaalDinScreen } from './screens.ts'

export default observer(function SawaalSuchiScreen({ seva, close }: ScreenProps<SuchiInput>) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const { configText } = bhasha
  const list = useLoad((app) => new Load(app, () => seva.dinSuchi()), [seva])
  const [shown, setShown] = useState<'open' | 'all'>('open')

  const days = list.value ?? []
  // Both chips count from the full list, so their numbers don't change with the choice.
  const waiting = days.filter(needsAnswer)
  const openDay = async ({ shopId, date, shopName }: SawaalDin) => {
    // Waits until the day's screen has closed. The load after it isn't waited for, so the tap is
    // over before the new list arrives.
    await open(sawaalDinScreen, { seva, shopId, date, shopName })
    void list.load()
  }
  // The value serves three ends: the choice itself, the key of the label and the test id.
  const chip = (value: 'open' | 'all', count: number) => ({
    value,
    label: `${configText(`dq.filter.${value}`)} · ${count}`,
    testId: `sawaal-chhanni-${value}`,
  })
  return (
    <V2Page
      pad="12px 16px 24px"
      title={configText('dq.title')}
      subtitle={configText('dq.list.sub.chuna')}
      onBack={close}
      backTestId="sawaal-suchi-back"
      onRefresh={list.load}
    >
      <ChoiceChips
        look="v2"
        items={[chip('open', waiting.length), chip('all', days.length)]}
        value={shown}
        onPick={setShown}
      />
      <SaleClosesInChat />
      <LoadView of={list} empty={<p className={styles.middle}>{configText('dq.empty')}</p>} {...failedWords(bhasha)}>
        {() => <Days days={shown === 'open' ? waiting : days} onTap={openDay} />}
      </LoadView>
    </V2Page>
  )
})

interface DaysProps {
  days: readonly SawaalDin[]
  onTap: (day: SawaalDin) => Promise<void>
}

const Days = observer(function Days({ days, onTap }: DaysProps) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  // Reached when the filter leaves nothing, for example with three days of which none needs an
  // answer.
  if (days.length === 0) return <p className={styles.middle}>{bhasha.configText('dq.empty.open')}</p>
  // Dates stand in the order in which they first occur in the list; nothing is sorted here. The
  // same shop may come back under another date, so the shop's id is a key within its own section
  // only, and relies on a shop occurring once for each date.
  return [...Map.groupBy(days, ({ date }) => date)].map(([date, ofDate]) => (
    <section key={date}>
      <h2 className={styles.heading}>{queryDate(bhasha, date, app.get(ServerClock).now())}</h2>
      <div className={shared.stack10}>
        {ofDate.map((day) => (
          <DinCard key={day.shopId} day={day} onTap={() => onTap(day)} />
        ))}
      </div>
    </section>
  ))
})
