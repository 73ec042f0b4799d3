/*
 * Draws the lower parts of the deposit form: the photo of the bank slip, the bank account, and the
 * slip number, day and notes. None of them keeps a value of its own; they read the `JamaFormState`
 * they are handed and write back through `form.change` or `form.choose`. The account part also
 * looks at the `BankAccounts` list, to tell a list that isn't there from one without entries.
 * `isPage` decides between the fuller look of a page and the shorter one of a sheet.
 */
import { observer } from 'mobx-react-lite'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { DocumentScannerService } from '#core/photos/DocumentScannerService.ts'
import { scannerConfigs } from '#core/photos/scanner.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import type { JamaFormState } from '#features/money/deposits/JamaFormState.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { DayField } from '#kit/dates/DayField.tsx'
import { DeleteIcon, ScanIcon, WarningIcon } from '#kit/icons.ts'
import { LoadFailed } from '#kit/layout/LoadView.tsx'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { scanTrouble } from '#l10n/classic/scanTrouble.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { documentPreviewScreen } from '#unopened/papers/document-preview/screens.ts'
import type { PartProps } from './SubmitCashForm.tsx'
import styles from './submissions.module.css'

const DAYS_BACK = 7

/** The photo that proves it, without which it isn't sent. */
export const Receipt = observer(function Receipt({ form, isPage }: PartProps) {
  const app = useApp()
  const { photo } = form
  // Goes from the scanner to the form in one run: scan, drop the raw images, read the finished
  // one, have it looked at, put it into the form. The form changes only in the last step, so every
  // early exit leaves an earlier photo in place.
  const scan = async (): Promise<void> => {
    const scanned = await app.get(DocumentScannerService).scan(scannerConfigs.bankSlip)
    const { images, rawImages, cancelled } = scanned
    for (const path of rawImages) void app.platform.files.delete(path)
    // Only the first image counts. Without one, a cancelled scan ends silently, while any other
    // outcome tells its reason.
    const [path] = images
    if (!path) {
      if (!cancelled) SnackbarHelper.showError(scanTrouble(app.get(Bhasha).of(olderTexts), scanned))
      return
    }
    const taken = await app.platform.files.read(path)
    if (!taken) return
    // In a sheet the photo is taken at once. On a page the preview answers: false scans anew, true
    // takes the photo, and no answer changes nothing. Hence the next line compares with false
    // instead of testing for a falsy value.
    const isTaken = !isPage || (await open(documentPreviewScreen, { photo: taken, title: 'Review Bank Slip' }))
    if (isTaken === false) return scan()
    if (isTaken) form.change({ photo: { path, photo: taken } })
  }
  return (
    <>
      <h2 className={styles.heading}>
        Bank Receipt Photo <Tag tone="bad" label="REQUIRED" />
      </h2>
      {photo && (
        <div className={styles.photo} data-testid="submit-photo">
          <PhotoThumb photo={photo.photo} alt="Bank Receipt Photo" longSide={1000} />
          <span>
            <IconButton
              label="Remove photo"
              icon={<DeleteIcon width={22} />}
              tone="var(--error)"
              testId="submit-photo-remove"
              onTap={() => form.change({ photo: undefined })}
            />
          </span>
        </div>
      )}
      <CustomButton kind="outlined" icon={<ScanIcon />} label="Scan Bank Slip" testId="submit-scan" onTap={scan} />
    </>
  )
})

/**
 * An account number 123456789012 shows as ****9012.
 */
const lastFour = ({ accountNumber }: TenantBankAccount) => `****${accountNumber.slice(-4)}`

export const Account = observer(function Account({ form, isPage }: PartProps) {
  const app = useApp()
  const { list } = app.get(BankAccounts)
  const { account, accounts } = form
  // Parts that are false drop out before joining. A default account ending in 9012 reads "DEFAULT
  // · ****9012" in a sheet; on a page its balance follows as a third part.
  const detailsOf = (one: TenantBankAccount) =>
    [one.isDefault && 'DEFAULT', lastFour(one), isPage && `Available: ${formatRupees(one.currentBalance)}`]
      .filter(Boolean)
      .join(' · ')
  const pick = async () => {
    const options = accounts.map((one) => ({
      value: one.id,
      label: one.bankName,
      sub: detailsOf(one),
      testId: `submit-account-${one.id}`,
    }))
    const id = await choose({
      as: 'sheet',
      title: 'Select Bank Account',
      options,
      ...(account && { selected: account.id }),
    })
    // Leaving the sheet without a choice gives no id, and the account chosen before stays.
    if (id) form.choose(id)
  }
  // An empty array is truthy, so a loaded list without accounts passes this check and reaches the
  // hint below, which asks for an account instead of offering a retry.
  if (!list.value) {
    const why = failureText(app.get(Bhasha), list.failure)
    return <LoadFailed failed="Error loading bank accounts:" why={why} onRetry={list.load} />
  }
  if (accounts.length === 0) {
    return (
      <Strip tone="warn" icon={<WarningIcon />}>
        No bank accounts found. Please add a bank account first.
      </Strip>
    )
  }
  return (
    <div>
      <PickField
        label="Bank Account"
        hint="Select bank account"
        {...(isPage && { note: 'RECOMMENDED' })}
        value={account?.bankName}
        testId="submit-account"
        onTap={pick}
      />
      {account && <p className={styles.soft}>{detailsOf(account)}</p>}
    </div>
  )
})

export const Details = observer(function Details({ form }: { form: JamaFormState }) {
  return (
    <>
      <CustomTextField
        label="Bank Slip Number"
        note="Optional"
        hint="Bank slip number"
        value={form.slipNumber}
        testId="submit-slip"
        onChange={(slipNumber) => form.change({ slipNumber })}
      />
      <DayField
        older="d/M/yyyy"
        label="Deposit Date"
        value={form.day}
        daysBack={DAYS_BACK}
        testId="submit-day"
        onChange={(day) => form.change({ day })}
      />
      <CustomTextField
        label="Notes"
        note="Optional"
        hint="Add any additional notes..."
        lines={3}
        value={form.remark}
        testId="submit-remark"
        onChange={(remark) => form.change({ remark })}
      />
    </>
  )
})
