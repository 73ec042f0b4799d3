/*
 * Asks in a dialog for the day a report is to cover and answers with a date string, or with
 * nothing when cancelled. FormDay keeps the proposed day, the time and whether a day was really
 * chosen, and that last point decides the form of the answer.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import type { App } from '#core/App.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import { shopTime } from '#core/time/shopTime.ts'
import { localMidnight } from '#core/time/wireTime.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { DayField } from '#kit/dates/DayField.tsx'
import { InfoIcon, SparkleIcon } from '#kit/icons.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { TONES, tint } from '../exciseFigures.ts'
import { excisePageTexts } from '../texts/index.ts'

/** As the server wants it: a chosen day at midnight, else yesterday at this time of day. */
export const askReportDate = (app: App): Promise<string | undefined> => {
  // Taken from Bhasha because this function is no component and cannot call useTexts.
  const t = app.get(Bhasha).of(excisePageTexts)
  return pageStack.push<string>({
    as: 'dialog',
    shape: { label: t.generateReport },
    content: (close) => <ReportDate onAnswer={close} />,
  })
}

const ReportDate = observer(function ReportDate({ onAnswer }: { onAnswer: (date?: string) => void }) {
  const t = useTexts(excisePageTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // Begun once, so later renders keep the same day and time. The 1 proposes yesterday, while the
  // field below has its own reach of 365 days.
  const [reported] = useState(() => new FormDay(app, { daysBack: 1 }).begin())
  // day is what the field shows; chosen is set only by a pick. Opened on 10 May at 14:30 and left
  // alone, the answer is 9 May at 14:30. After picking 5 May it is 5 May at midnight.
  const { day, chosen, time } = reported
  return (
    <DialogFrame
      title={
        <>
          <SparkleIcon width={24} color={TONES.blue} />
          {t.generateReport}
        </>
      }
    >
      <p>{t.fromSales}</p>
      <DayField
        older="d/M/yyyy"
        label={t.reportDate}
        value={day}
        daysBack={365}
        testId="report-date"
        onChange={reported.choose}
      />
      <p className={styles.strip} style={{ color: TONES.blue, backgroundColor: tint(TONES.blue) }}>
        <InfoIcon width={20} />
        {t.byItself}
      </p>
      <CustomButton
        label={t.generate}
        icon={<SparkleIcon />}
        accent={TONES.blue}
        testId="report-generate-yes"
        onTap={() => onAnswer(chosen ? localMidnight(chosen) : shopTime(time))}
      />
      <CustomButton kind="outlined" label={common.cancel} onTap={() => onAnswer()} />
    </DialogFrame>
  )
})
