import { useState } from 'react'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { shopTime } from '#core/time/shopTime.ts'
import { localMidnight } from '#core/time/wireTime.ts'
import { Button } from '#kit/controls/Button.tsx'
import { DayField } from '#kit/dates/DayField.tsx'
import { InfoIcon, SparkleIcon } from '#kit/icons.ts'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from '../excise.module.css'
import { TONES, tint } from '../exciseFigures.ts'

const DAY_MS = 86_400_000

/** As the server wants it: a chosen day at midnight, else yesterday at this time of day. */
export const askReportDate = (): Promise<string | undefined> =>
  pageStack.push<string>({
    as: 'dialog',
    shape: { label: 'Auto-Generate Report' },
    content: (close) => <ReportDate onAnswer={close} />,
  })

function ReportDate({ onAnswer }: { onAnswer: (date?: string) => void }) {
  const clock = useApp().get(ServerClock)
  const [yesterday] = useState(() => new Date(clock.now().getTime() - DAY_MS))
  const [picked, setPicked] = useState<IsoDay>()
  const day = picked ?? businessToday(yesterday)
  return (
    <DialogFrame
      look="older"
      title={
        <>
          <SparkleIcon width={24} height={24} color={TONES.blue} aria-hidden="true" />
          Auto-Generate Report
        </>
      }
    >
      <p>Generate daily report from sales data</p>
      <DayField
        older="d/M/yyyy"
        label="Report Date"
        value={day}
        daysBack={365}
        testId="report-date"
        onChange={setPicked}
      />
      <p className={styles.strip} style={{ color: TONES.blue, backgroundColor: tint(TONES.blue) }}>
        <InfoIcon width={20} height={20} aria-hidden="true" />
        Report will be generated automatically from sales data
      </p>
      <Button
        look="older"
        label="Generate"
        icon={<SparkleIcon />}
        accent={TONES.blue}
        testId="report-generate-yes"
        onTap={() => onAnswer(picked ? localMidnight(picked) : shopTime(yesterday))}
      />
      <Button look="older" kind="outlined" label="Cancel" onTap={() => onAnswer()} />
    </DialogFrame>
  )
}
