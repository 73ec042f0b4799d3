/*
 * Lets the user choose a range of days, shows how those days stand, and asks for a pack of them.
 * The chosen dates live in this component, and an `ExportState` made from them does the checking
 * and the making. Once that state has a job, the job's card takes the place of the button.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { BvHeader } from '#classic/kit/layout/BvHeader.tsx'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { CalendarIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { BvHint, BvNote, BvSection } from '#kit/layout/FormText.tsx'
import { BvKV } from '#kit/layout/KeyValue.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CheckCard } from './CheckCard.tsx'
import { ExportState } from './ExportState.ts'
import styles from './evidence.module.css'
import { JobCard } from './JobCard.tsx'
import type { ExportInput } from './screens.ts'
import { evidenceTexts } from './texts/index.ts'

const FIRST_DAY: IsoDay = '2024-01-01'

export default observer(function ExportScreen({ shopId, shopName, close }: ScreenProps<ExportInput>) {
  const t = useTexts(evidenceTexts)
  const today = useToday()
  // Counts as 31 days, since both ends belong to the range. The starting value is used on the
  // first render alone: if `today` moves on later, the chosen dates stay.
  const [{ from, to }, choose] = useState({ from: addDays(today, -30), to: today })
  // Shop and dates are the keys: a change to one of them calls for a new state, so a job made for
  // the old dates isn't shown below the new ones.
  const pack = useLoad((app) => new ExportState(app, { shopId, from, to }), [shopId, from, to])
  const pick = async (initial: IsoDay, change: (day: IsoDay) => { from: IsoDay; to: IsoDay }) => {
    const day = await pickDate({ initial, min: FIRST_DAY, max: today })
    // Without a picked day the range stays as it was.
    if (day) choose(change(day))
  }
  // Keeps `from` at or before `to` by moving the other end along: with 1 to 10 March chosen,
  // picking the 15th here gives the 15th to the 15th. `pickTo` does the same the other way. ISO
  // days sort as text, so `>` and `<` are enough.
  const pickFrom = () => pick(from, (day) => ({ from: day, to: day > to ? day : to }))
  const pickTo = () => pick(to, (day) => ({ from: day < from ? day : from, to: day }))
  // The button waits for the check to end, but a range too long to be checked has `isChecking`
  // false and can still be made. `start` is used apart from `pack` and reads `this`, so it has to
  // be bound.
  const { days, isChecking, job, starting, error, start } = pack
  return (
    <Page
      look="bv"
      pad="12px 14px 24px"
      top={<BvHeader back={t.back} title={t.title} subtitle={t.subtitle} onBack={close} />}
      onRefresh={pack.load}
      testId="export"
    >
      <div className={styles.page}>
        <BvCard>
          <BvKV label={t.shop} value={shopName} />
          <DateRow label={t.from} day={from} testId="export-se" onTap={pickFrom} />
          <DateRow label={t.to} day={to} testId="export-tak" onTap={pickTo} />
        </BvCard>
        <div>
          <BvSection caption={t.check} top={0} />
          <CheckCard pack={pack} />
        </div>
        <BvHint text={t.openDaysSaid} />
        {job ? (
          <JobCard pack={pack} job={job} />
        ) : (
          <div>
            <BvButton
              label={t.make(days.length)}
              busy={starting.busy}
              testId="export-banao"
              onTap={isChecking ? undefined : start}
            />
            {isChecking && <BvHint text={t.checkFirst} />}
          </div>
        )}
        {error && <BvNote kind="red" text={error} testId="export-error" />}
      </div>
    </Page>
  )
})

interface DateRowProps {
  label: string
  day: IsoDay
  testId: string
  onTap: () => unknown
}

function DateRow({ label, day, testId, onTap }: DateRowProps) {
  const { date } = useDates()
  return (
    <Tap className={styles.date} testId={testId} onTap={onTap}>
      <BvKV line label={label} value={date(day, 'dd MMM yyyy')} icon={<CalendarIcon width={16} />} />
    </Tap>
  )
}
