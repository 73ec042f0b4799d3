/*
 * Opens a dialog that moves the expiry date of one excise license. It suggests a day counted from
 * the present expiry, lets the date picker replace it, and sends the chosen day through
 * ExciseProvider under a single SureSave. The fields and the save button follow that same object,
 * and the cancel button is dead while it is saving. The dialog closes and reports success only
 * after the answer 'saved'.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays } from '#core/time/businessDay.ts'
import type { ExciseLicense } from '#data/stock/excise/ExciseLicense.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { TONES } from '../exciseFigures.ts'
import { excisePageTexts } from '../texts/index.ts'

/**
 * Plain days, without leap days: counted from 1 January 2025 it ends on 30 December 2034, not on 1
 * January 2035.
 */
const TEN_YEARS = 3650

export const renewLicense = (app: App, license: ExciseLicense) => {
  const t = app.get(Bhasha).of(excisePageTexts)
  return pageStack.push<void>({
    as: 'dialog',
    shape: { label: t.renewLicense, dismissable: 'back' },
    content: (close) => <Renew license={license} close={close} />,
  })
}

const Renew = observer(function Renew({ license, close }: { license: ExciseLicense; close: () => void }) {
  const t = useTexts(excisePageTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // One object for all presses in this dialog, so a second try goes on with the same save instead
  // of starting an unrelated one.
  const [saving] = useState(() => new SureSave(app))
  const end = license.expiryDate
  // Counted from the old expiry, not from today, so renewing early or late does not shift the
  // suggestion: 31 March 2025 gives 31 March 2026.
  const [day, setDay] = useState(() => addDays(end, 365))
  const work = useWork(() => ({ day }))
  const pick = async () => {
    // The far limit hangs on the server's day, so a wrong clock on the device does not move it.
    // The near limit is the issue date, not the current expiry.
    const max = addDays(app.get(ServerClock).today, TEN_YEARS)
    const chosen = await pickDate({ title: t.newExpiryDate, initial: day, min: license.issueDate, max })
    // A picker closed without a choice leaves the day as it was.
    if (chosen) setDay(chosen)
  }
  const renew = async () => {
    if ((await app.get(ExciseProvider).renewLicense(saving, license.id, day)) !== 'saved') return
    close()
    SnackbarHelper.showSuccess(t.licenseRenewed, 4000)
  }
  return (
    <DialogFrame title={t.renewLicense}>
      <p>{t.renewExplained}</p>
      <p>{t.currentExpiry(formatPaperDay(license.expiryDate))}</p>
      <SureFields of={saving} work={work}>
        <PickField
          label={t.newExpiryDate}
          hint={t.dateFormat}
          value={formatPaperDay(day)}
          testId="renew-date"
          onTap={pick}
        />
      </SureFields>
      <SureButton
        of={saving}
        label={t.renew}
        accent={TONES.green}
        failed={t.notRenewed}
        testId="renew-save"
        errorTestId="renew-error"
        onSave={renew}
      />
      <CustomButton
        kind="outlined"
        label={common.cancel}
        testId="renew-cancel"
        onTap={saving.state === 'saving' ? undefined : () => close()}
      />
    </DialogFrame>
  )
})
