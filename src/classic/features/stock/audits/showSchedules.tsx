/*
 * Lists a shop's audit schedules in a sheet, each with a switch that turns it on or off. The list
 * comes from the shared AuditLists through useAuditList, which keeps it shown for as long as the
 * sheet stands. A switch writes through the same AuditLists and then goes back to drawing what the
 * schedule itself says. The plus button saves nothing: it closes the sheet and shows a message.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { AuditLists } from '#data/stock/audits/AuditLists.ts'
import type { AuditSchedule } from '#data/stock/audits/AuditSchedule.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { AddIcon, CalendarIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { auditTypes } from './auditLooks.ts'
import { SHOWN_MS } from './startAudit.ts'
import { auditTexts } from './texts/index.ts'
import { useAuditList } from './useAuditList.ts'

export const showSchedules = (shopId: string | undefined): Promise<void> =>
  showSheet((close) => <Schedules shopId={shopId} close={close} />, { heights: [0.7], testId: 'audit-schedules-sheet' })

const Schedules = observer(function Schedules({ shopId, close }: { shopId: string | undefined; close: () => void }) {
  const app = useApp()
  const t = useTexts(auditTexts)
  const schedules = useAuditList((lists) => lists.schedules(shopId))
  const add = () => {
    close()
    SnackbarHelper.showInfo(t.scheduleSoon, SHOWN_MS)
  }
  return (
    <>
      <SheetHead
        title={t.schedules}
        beside={
          <IconButton label={t.addSchedule} icon={<AddIcon width={24} />} testId="audit-schedule-add" onTap={add} />
        }
      />
      <LoadView
        of={schedules}
        failed={schedules.failure && t.notLoadedFor(failureText(app.get(Bhasha), schedules.failure))}
        empty={<StateView icon={<CalendarIcon width={48} />} title={t.noSchedules} text={t.createSchedule} />}
      >
        {(all) => all.map((one) => <ScheduleSwitch key={one.id} schedule={one} />)}
      </LoadView>
    </>
  )
})

/** "18:00" as all other times are written. What is no time stays as it is. */
function clockOf(timeOfDay: string): string {
  // The day is only there to make a full timestamp that Date can parse. Without a zone it is read
  // as local time, so "18:00" stays six in the evening wherever the device is.
  const time = new Date(`2000-01-01T${timeOfDay}`)
  // Text such as "soon" makes an invalid Date, whose getTime() is NaN.
  return Number.isNaN(time.getTime()) ? timeOfDay : formatClock12h(time)
}

/** Shows at once what was tapped, then what the server holds. */
function ScheduleSwitch({ schedule }: { schedule: AuditSchedule }) {
  const t = useTexts(auditTexts)
  const lists = useApp().get(AuditLists)
  // Undefined while no change is on its way. Once true or false, it wins over schedule.isActive
  // and disables the switch, so a second tap can't start another change meanwhile.
  const [wanted, want] = useState<boolean>()
  const { label, tone, Icon } = auditTypes[schedule.type]
  const change = async (isOn: boolean) => {
    want(isOn)
    await lists.switchSchedule(schedule, isOn)
    // Has to wait for the save: cleared sooner, the row would fall back to the old isActive while
    // the change is still on its way.
    want(undefined)
  }
  return (
    <SwitchRow
      icon={<Icon width={24} color={tone} />}
      label={t[label]}
      sub={t.at(t[schedule.frequency], clockOf(schedule.timeOfDay))}
      isOn={wanted ?? schedule.isActive}
      disabled={wanted !== undefined}
      testId={`audit-schedule-${schedule.id}`}
      onChange={change}
    />
  )
}
