/*
 * Lets a shop's cash slip be filled in, photographed and sent, and then shows the saved result.
 * CashSlipState holds the typed text, the day and the photos, and its form gives the read amounts,
 * the total and the first thing to put right. Sending goes through an Action: the form is checked,
 * CashSlipService submits it with the photos, and only a full success reaches state.sent() and the
 * result card. While it is being sent, the fields, the day and the photos can't be changed.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Action } from '#core/async/Action.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatDate } from '#core/time/dateText.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { DayField } from '#kit/dates/DayField.tsx'
import { CameraIcon, GalleryIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { ChosenChips } from '#kit/pick/ChosenChips.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayMonth } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SlipProblem, TypedSlip } from '#unopened/money/cash/slip/CashSlipForm.ts'
import { type CashSlip, CashSlipService, NOT_UPLOADED } from '#unopened/money/cash/slip/CashSlipService.ts'
import { CashSlipState } from './CashSlipState.ts'
import styles from './cashSlip.module.css'
import { ResultCard, rupees } from './ResultCard.tsx'

const MOST_PHOTOS = 3
/**
 * Goes along with each pick, from the camera and from the gallery alike.
 */
const PHOTO = { maxWidth: 3000, maxHeight: 3000, quality: 85 }

type Props = ScreenProps<{ shopId: string; shopName: string }>

export default observer(function CashSlipScreen({ shopId, shopName, close }: Props) {
  const app = useApp()
  const t = useTexts(cashTexts)
  const dates = useTexts(dateTexts)
  // The two days can differ, as after midnight, when the evening still belongs to the day before.
  // Only then is there a day to choose, today or the one before, and a hint if the evening's day
  // is chosen.
  const { today, evening } = app.get(ServerClock)
  const { writeWhatFor } = useTexts(expenseTexts)
  const { discard } = useTexts(photoTexts)
  const [state] = useState(() => new CashSlipState(app, shopId))
  // The arrow has no braces, so what start() returns goes to React, which runs it as the cleanup
  // if it is a function.
  useEffect(() => state.start(), [state])
  const { day, photos, form } = state
  const [sending] = useState(() => new Action(app))
  /** It takes a moment until a photo is there. */
  const [isAdding, setAdding] = useState(false)
  // Set only after a successful send, so the card stays until the next success replaces it.
  const [saved, setSaved] = useState<CashSlip>()
  // The props that tie a text field to one entry of the typed slip. The computed key makes each
  // change a patch of that entry alone.
  const field = (name: keyof TypedSlip) => ({
    value: state.typed[name],
    onChange: (text: string) => state.type({ [name]: text }),
  })
  useBusy(sending.busy)
  // The Record type asks for a text for each SlipProblem, so a new problem without one doesn't
  // compile.
  const words: Readonly<Record<SlipProblem, string>> = {
    badNumber: t.enterNumber,
    empty: t.slipIsEmpty,
    needNote: writeWhatFor,
    needPhoto: t.slipPhotoNeeded,
  }
  // Doesn't count the photos itself. The limit is kept by addPhoto below, which the buttons use.
  const add = async (from: 'camera' | 'gallery') => {
    setAdding(true)
    // The finally also runs when picking fails. Without it isAdding would stay true, and the photo
    // buttons would stay off.
    const photo = await pickImage(app, { from, ...PHOTO }).finally(() => setAdding(false))
    // Reads state.photos after the wait, not the photos of the render that began it. A photo can
    // be removed while another is being picked: with a and b at the start and b removed meanwhile,
    // this gives a and c, where the older list would bring b back.
    if (photo) state.setPhotos([...state.photos, photo])
  }
  const send = async () => {
    // A slip with a problem never gets as far as the service; the message names what is missing.
    if (form.problem) return SnackbarHelper.showError(words[form.problem])
    const files = photos.map(({ photo }) => photo)
    const answer = await sending.run(() => app.get(CashSlipService).submit(form, { shopId, day }, files))
    // Without an answer nothing is marked as sent, and this function shows no message of its own.
    if (!answer) return
    const { success, data, code } = answer
    // Success alone isn't enough, because the result card needs the saved slip in data.
    if (!success || !data) {
      // Photos that didn't get through have their own text; for other failures undefined is passed
      // and failureText goes by the answer.
      const failed = code === NOT_UPLOADED ? t.photoNotUploaded : undefined
      return SnackbarHelper.showError(failureText(app.get(Bhasha), answer, failed))
    }
    // Awaited first, so the result and the success message appear only once the state has dealt
    // with the sent slip.
    await state.sent()
    setSaved(data)
    SnackbarHelper.showSuccess(t.slipSaved)
  }
  // Serves the four amounts. The expense note is plain text and is drawn separately, only while
  // the expense is above 0.
  const amount = (name: 'paytm' | 'nightCash' | 'expense' | 'cashLeft', label: string, note?: string) => (
    <CustomTextField
      label={label}
      note={note}
      prefix="₹ "
      keyboard="decimal"
      disabled={sending.busy}
      testId={`slip-${name}`}
      {...field(name)}
    />
  )
  const isBusy = sending.busy || isAdding
  // Undefined switches both photo buttons off: with two photos a third can be added, with three or
  // during any work none can.
  const addPhoto = photos.length < MOST_PHOTOS && !isBusy ? add : undefined
  // Each chip is known by its photo's path, and removing goes by that path. The number in its name
  // is only the position, so after the first is removed the second becomes number 1.
  return (
    <Page work={state.work} pad="16px" title={t.cashSlip} onBack={close}>
      <div className={shared.stack12}>
        <p>
          {shopName} · {t.slipDate}: {formatDate(day, 'dd MMM yyyy')}
        </p>
        {evening !== today && (
          <>
            {day === evening && <p>{t.pastMidnight(formatDayMonth(dates, day))}</p>}
            <DayField
              older="dd MMM yyyy"
              label={t.slipDate}
              value={day}
              daysBack={1}
              disabled={sending.busy}
              testId="slip-day"
              onChange={state.choose}
            />
          </>
        )}
        {amount('paytm', 'Paytm', '*')}
        {amount('nightCash', t.nightCash, '*')}
        {amount('expense', t.expense)}
        {(form.expense ?? 0) > 0 && (
          <CustomTextField
            label={t.expenseNote}
            note="*"
            maxLength={200}
            disabled={sending.busy}
            testId="slip-expenseNote"
            {...field('expenseNote')}
          />
        )}
        {amount('cashLeft', t.cashLeft, '*')}
        <TotalCard label={t.slipTotal} amount={rupees(form.total)} testId="slip-total" />
        <h2 className={styles.title}>
          {t.slipPhoto} * ({photos.length}/{MOST_PHOTOS})
        </h2>
        <SideBySide>
          <CustomButton
            kind="outlined"
            icon={<CameraIcon />}
            label={t.takeSlipPhoto}
            testId="slip-camera"
            onTap={addPhoto && (() => addPhoto('camera'))}
          />
          <CustomButton
            kind="outlined"
            icon={<GalleryIcon />}
            label={t.fromGallery}
            testId="slip-gallery"
            onTap={addPhoto && (() => addPhoto('gallery'))}
          />
        </SideBySide>
        {photos.length > 0 && (
          <ChosenChips
            chosen={photos.map(({ path }, at) => ({ id: path, name: `p8 ${at + 1}` }))}
            none=""
            remove={discard}
            testId="slip-photos"
            onRemove={sending.busy ? undefined : (path) => state.setPhotos(photos.filter((one) => one.path !== path))}
          />
        )}
        <CustomButton minHeight={54} busy={isBusy} label={t.sendSlip} testId="slip-send" onTap={send} />
        {saved && <ResultCard slip={saved} />}
      </div>
    </Page>
  )
})
