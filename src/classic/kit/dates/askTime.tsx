/*
 * Opens a sheet with one time field and returns a promise for what was entered. askTime hands the
 * sheet's close function to TimeOfDay; calling it with a time ends the sheet and gives the caller
 * that time.
 */
import { useState } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'

interface AskedTime {
  readonly title: string
  /** "07:05" */
  readonly time: string
  /** Of "Done"; the look's own unless given. */
  readonly accent?: string
}

/** A time of day on older screens: "07:05". undefined: closed without one. */
export const askTime = (asked: AskedTime): Promise<string | undefined> =>
  showSheet<string>((close) => <TimeOfDay {...asked} close={close} />)

/**
 * The given time is only the start value. Edits stay in the sheet's own state, so the caller hears
 * nothing until "Done".
 */
function TimeOfDay({ title, time: first, accent, close }: AskedTime & { close: (time?: string) => void }) {
  const t = useTexts(olderTexts)
  const { cancel, done } = useTexts(commonTexts)
  const [time, setTime] = useState(first)
  // While the field is empty "Done" has no handler, so an empty text can't be returned as a time.
  return (
    <div className={shared.stack14}>
      <SheetHead title={title} />
      <CustomTextField label={t.time} isTime isBig value={time} testId="sheet-time" onChange={setTime} />
      <SideBySide>
        <CustomButton kind="outlined" label={cancel} testId="sheet-cancel" onTap={close} />
        <CustomButton label={done} accent={accent} testId="sheet-done" onTap={time ? () => close(time) : undefined} />
      </SideBySide>
    </div>
  )
}
