/*
 * Shows one shop's questions for one day, and lets them be answered and the day be closed or
 * reopened. The loaded day feeds both the list and the bar at the bottom, while `chosen` decides
 * which questions the list shows. Answering and closing happen on screens opened on top; what they
 * return goes through `keep`, which takes over the changed day and then loads again. Until a day
 * is there, the bottom bar is left out.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Load } from '#core/async/Load.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import {
  answeredCount,
  openQuestions,
  type Sawaal,
  type SawaalDinPoora,
} from '#data/desk/day-queries/SawaalDinPoora.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { Segment } from '#kit/controls/Segment.tsx'
import { LockIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { Resolved } from './DinCard.tsx'
import { failedWords } from './failedWords.ts'
import styles from './queries.module.css'
import { queryDate } from './queryDate.ts'
import { SaleClosesInChat } from './SaleClosesInChat.tsx'
import { SawaalCard } from './SawaalCard.tsx'
import { type DinInput, sawaalBandScreen, sawaalJawabScreen } from './screens.ts'

/**
 * Open, answered, or all questions. The values also end the test ids of the segments.
 */
type Chhanni = 'khule' | 'hal' | 'sab'

export default observer(function SawaalDinScreen({ seva, shopId, date, shopName, close }: ScreenProps<DinInput>) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const load = useLoad((app) => new Load(app, () => seva.dinLao(shopId, date)), [seva, shopId, date])
  const [chosen, setChosen] = useState<Chhanni>('khule')
  const day = load.value
  // Stays falsy until a day has loaded, so the effect below doesn't move the filter too early. A
  // day without questions counts as all answered too.
  const isAllAnswered = day && openQuestions(day).length === 0
  // With nothing open any more, an empty list would hide what was answered.
  useEffect(() => {
    // Moves on from the open filter alone; someone looking at the answered ones stays there. As
    // the effect hangs on the flag and not on `chosen`, the open filter can still be picked again
    // afterwards.
    if (isAllAnswered) setChosen((now) => (now === 'khule' ? 'sab' : now))
  }, [isAllAnswered])

  // Waits for the opened screen to close. A returned day is shown at once, before the slower load;
  // when nothing is returned, the load alone brings the list up to date.
  const keep = async (changed: Promise<SawaalDinPoora | undefined>) => {
    const next = await changed
    if (next) load.take(next)
    await load.load()
  }
  // The list and the bar that call this are drawn with a loaded day, hence `day!`. Just the keys
  // are handed over, and `start` is a position among them.
  const answer = (questions: readonly Sawaal[], start = 0) =>
    keep(open(sawaalJawabScreen, { seva, day: day!, keys: questions.map(({ key }) => key), start }))

  return (
    <V2Page
      pad="16px"
      title={day?.shopName || shopName}
      subtitle={queryDate(bhasha, date, app.get(ServerClock).now())}
      onBack={close}
      backTestId="sawaal-din-back"
      bottom={
        day && (
          <DayActions
            day={day}
            onAnswer={() => answer(openQuestions(day))}
            onBand={() => keep(open(sawaalBandScreen, { seva, day }))}
          />
        )
      }
      onRefresh={load.load}
    >
      <LoadView of={load} {...failedWords(bhasha)}>
        {(day) => <Questions day={day} chosen={chosen} onChoose={setChosen} onAnswer={answer} />}
      </LoadView>
    </V2Page>
  )
})

interface QuestionsProps {
  day: SawaalDinPoora
  chosen: Chhanni
  onChoose: (chosen: Chhanni) => void
  onAnswer: (questions: readonly Sawaal[], start: number) => Promise<void>
}

const Questions = observer(function Questions({ day, chosen, onChoose, onAnswer }: QuestionsProps) {
  const { configText } = useApp().get(Bhasha)
  const { questions, canAnswer } = day
  const open = openQuestions(day)
  const answered = questions.filter(({ answer }) => answer)
  // `onAnswer` gets this same list, so the questions to page through are those of the chosen
  // filter.
  const visible = { khule: open, hal: answered, sab: questions }[chosen]
  const choice = (value: Chhanni, name: string, count: number) => ({
    value,
    label: `${configText(name)} ${count}`,
    testId: `sawaal-chhanni-${value}`,
  })
  // `Map.groupBy` keeps the order in which categories first turn up. The start handed to
  // `onAnswer` is a place in `visible`, not in the group: with A1, B1, A2 visible, the cards stand
  // as A1, A2, B1, yet a tap on A2 passes 2. An answered question can be tapped even when
  // `canAnswer` is false.
  return (
    <>
      <Card look="v2" pad={14} gap="0 0 12px">
        {day.close ? <Closing close={day.close} /> : <Resolved done={answered.length} total={questions.length} />}
        <SaleClosesInChat />
      </Card>
      <Segment
        look="v2"
        items={[
          choice('khule', 'dq.filter.open', open.length),
          choice('hal', 'dq.filter.resolved', answered.length),
          choice('sab', 'dq.filter.all', questions.length),
        ]}
        value={chosen}
        onPick={onChoose}
      />
      {visible.length === 0 && (
        <p className={styles.middle}>{configText(questions.length > 0 ? 'dq.empty.open' : 'dq.day.noq')}</p>
      )}
      {[...Map.groupBy(visible, ({ category }) => category)].map(([category, ofCategory]) => (
        <section key={category}>
          <h2 className={styles.heading}>
            {configText(`dq.cat.${category}`)} · {ofCategory.length}
          </h2>
          <div className={shared.stack10}>
            {ofCategory.map((question) => (
              <SawaalCard
                key={question.key}
                question={question}
                onTap={canAnswer || question.answer ? () => onAnswer(visible, visible.indexOf(question)) : undefined}
              />
            ))}
          </div>
        </section>
      ))}
    </>
  )
})

/**
 * Who closed the day and when, with the time left blank if it isn't known. The reason for closing
 * early appears only if questions were open at that moment.
 */
function Closing({ close }: { close: NonNullable<SawaalDinPoora['close']> }) {
  const { configText } = useApp().get(Bhasha)
  const { closedAt, closedBy, openAtClose, overrideReason } = close
  return (
    <>
      <p className={styles.closed}>
        <LockIcon width={20} />
        {configText('dq.close.closed_by', { name: closedBy, time: closedAt ? formatClock12h(closedAt) : '' })}
      </p>
      {openAtClose > 0 && (
        <p className={styles.override}>{configText('dq.close.override', { n: openAtClose, why: overrideReason })}</p>
      )}
    </>
  )
}

interface ActionsProps {
  day: SawaalDinPoora
  onAnswer: () => Promise<void>
  onBand: () => Promise<void>
}

function DayActions({ day, onAnswer, onBand }: ActionsProps) {
  const { configText } = useApp().get(Bhasha)
  const isOpen = !day.close
  // True while a question is still open, not whenever there are questions: with five of five
  // answered it is false.
  const hasQuestions = answeredCount(day) < day.questions.length
  const canAnswer = isOpen && hasQuestions && day.canAnswer
  // While questions are open just the owner may close. With three of five answered the owner sees
  // an outlined close button; once all five are answered it is filled, and no longer needs the
  // owner.
  const canClose = isOpen && (!hasQuestions || day.isOwner)
  const canReopen = !isOpen && day.canReopen
  // Without this an empty bar would stand at the bottom.
  if (!canAnswer && !canClose && !canReopen) return null
  // Closing and reopening can share a tap handler and test id because `isOpen` lets at most one of
  // the two appear.
  const shape = { minHeight: 54, onTap: onBand, testId: 'sawaal-band' }
  return (
    <div className={styles.bar} data-look="v2">
      {canAnswer && (
        <V2Button minHeight={54} label={configText('dq.answer_one_by_one')} testId="sawaal-ek-ek" onTap={onAnswer} />
      )}
      {canClose && <V2Button {...shape} outlined={hasQuestions} label={configText('dq.close_day')} />}
      {canReopen && <V2Button {...shape} outlined label={configText('dq.reopen_day')} />}
    </div>
  )
}
