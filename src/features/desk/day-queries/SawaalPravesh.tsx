/*
 * Draws the entry that leads to the list of days with questions, for the given shops and span. It
 * shows how many questions are open and opens the list on a tap, then loads again when the list
 * closes. With the feature off, it draws nothing and loads nothing.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Load } from '#core/async/Load.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { SawaalAsliSeva } from '#data/desk/day-queries/SawaalAsliSeva.ts'
import { SawaalChhanniSeva } from '#data/desk/day-queries/SawaalChhanniSeva.ts'
import { needsAnswer, openCount } from '#data/desk/day-queries/SawaalDin.ts'
import { CheckCircleIcon, HelpIcon, NextIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './SawaalPravesh.module.css'
import { type PraveshProps, sawaalSuchiScreen } from './screens.ts'

export default observer(function SawaalPravesh({ shops, ...of }: PraveshProps) {
  if (!useApp().get(AppConfig).feature('day_queries')) return null
  const ids = shops.map(({ id }) => id)
  // `Entry` builds its source and its load once, from its first props. The key makes a new one
  // when the span or the shops change; without it the old choice would stay in force.
  return <Entry key={[of.se, of.tak, ...ids].join()} ids={ids} {...of} />
})

type EntryProps = Omit<PraveshProps, 'shops'> & { ids: readonly string[] }

const Entry = observer(function Entry({ ids, se, tak, asked }: EntryProps) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const [seva] = useState(() => new SawaalChhanniSeva(app.get(SawaalAsliSeva), { shopIds: new Set(ids), se, tak }))
  const [days] = useState(() => new Load(app, () => seva.dinSuchi()))
  // biome-ignore lint/correctness/useExhaustiveDependencies: another `asked` asks anew
  useEffect(() => {
    // `asked` isn't read here: a new value is merely the signal to load again, after the cleanup
    // has stopped the load before it.
    void days.load()
    return days.stop
  }, [asked, days])
  // Nothing is shown while the first load runs, when there are no days, or after a failure.
  if (!days.value?.length || days.hasFailed) return null

  const waiting = days.value.filter(needsAnswer)
  // Two waiting days with three and one open questions give 4 in the headline and 2 below it.
  const count = waiting.reduce((sum, day) => sum + openCount(day), 0)
  const Icon = count > 0 ? HelpIcon : CheckCircleIcon
  const openList = async () => {
    // Goes on when the list has closed, as questions may have been answered there.
    await open(sawaalSuchiScreen, { seva })
    void days.load()
  }
  return (
    <div className={styles.entry} data-open={count > 0 || undefined}>
      <Card pad="12px 14px" look="v2" fill="var(--entry-fill)" line={null} testId="sawaal-pravesh" onTap={openList}>
        <span className={styles.row}>
          <Icon width={26} />
          <span className={styles.words}>
            <strong>{count > 0 ? configText('dq.entry.open', { n: count }) : configText('dq.entry.none')}</strong>
            {count > 0 && (
              <span>
                {configText('dq.entry.sub')} · {waiting.length}
              </span>
            )}
          </span>
          <NextIcon width={24} />
        </span>
      </Card>
    </div>
  )
})
