/*
 * Opens the sheets for adding and for editing a member. Each sheet makes one UserFormState, and
 * its fields and its foot work on that same object, so what is typed, the progress of saving and
 * the refusals stay in step. A tap on save runs the sheet's own save; only when that succeeds does
 * a snackbar appear and onDone close the sheet. Adding has one more way to succeed: a conflict
 * found by the save can be settled through transferPhone.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { wrongWithMember } from '#data/people/team/memberErrorText.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { SureFields, SureRow } from '#kit/forms/SureForm.tsx'
import { CameraIcon, TouchIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import { transferPhone } from './PhoneTransferDialog.tsx'
import { UserFields } from './UserFields.tsx'
import { UserFormState } from './UserFormState.ts'
import { createdText, roleColour, userInitials } from './userLook.ts'
import styles from './users.module.css'

const SHAPE = { look: 'older', maxHeight: 0.92 } as const
const SHOWN_MS = 4000
const PHOTO = { crop: 'square', maxWidth: 512, maxHeight: 512, quality: 90 } as const

/**
 * The arrow calls close with nothing, so whatever a caller hands to onDone goes no further.
 */
export const showAddUser = (): Promise<void> => showSheet((close) => <AddUser onDone={() => close()} />, SHAPE)

export const showEditUser = (user: UserItem): Promise<void> =>
  showSheet((close) => <EditUser user={user} onDone={() => close()} />, SHAPE)

const AddUser = observer(function AddUser({ onDone }: { onDone: () => void }) {
  const t = useTexts(peopleTexts)
  const app = useApp()
  // The initialiser runs on mounting, not on each redraw, so what was typed survives redraws. A
  // new sheet begins with a new form.
  const [form] = useState(() => new UserFormState(app))
  // Both ways to succeed end here, and hasMoved picks the message.
  const finish = () => {
    SnackbarHelper.showSuccess(form.hasMoved() ? t.userMoved : t.userCreated, SHOWN_MS)
    onDone()
  }
  const save = async () => {
    if (await form.save()) return finish()
    // Read only after the save has ended, because it is the save that sets them; values taken
    // before it would be out of date.
    const { conflict, saving } = form
    // Without a conflict there is nothing to transfer, and the sheet stays open with its entries.
    // The same holds for a conflict while the state is 'unknown'.
    if (!conflict || saving.state === 'unknown') return
    // Works on the same form, so the entries needn't be typed again. A falsy answer leaves the
    // sheet open.
    if (await transferPhone(app, form, conflict)) finish()
  }
  return (
    <div className={shared.stack14}>
      <SheetHead title={t.addUser} busy={form.saving.locked} />
      <SureFields of={form.entry!}>
        <UserFields form={form} info={t.loginWithOtp} />
      </SureFields>
      <Foot form={form} label={t.addUser} onSave={save} onCancel={onDone} />
    </div>
  )
})

const EditUser = observer(function EditUser({ user, onDone }: { user: UserItem; onDone: () => void }) {
  const t = useTexts(peopleTexts)
  const app = useApp()
  const [form] = useState(() => new UserFormState(app, user))
  // Read from the form and not from the user, and while rendering, so that the observer redraws
  // the head of the sheet as they change.
  const { firstName, lastName, photo, place } = form
  // Follows the role chosen in the form: going from salesman to manager turns the tone from green
  // to blue before anything is saved.
  const tone = roleColour(place.role)
  const pickPhoto = async () => {
    const picked = await pickImage(app, PHOTO)
    // Without a picked image the form keeps the photo it has. A picked one only changes the form;
    // it is up to save to send it.
    if (picked) form.change({ photo: picked })
  }
  const save = async () => {
    // A failed save leaves the sheet and its entries as they are.
    if (!(await form.save())) return
    SnackbarHelper.showSuccess(t.userUpdated, SHOWN_MS)
    onDone()
  }
  return (
    <div className={shared.stack14}>
      <SheetHead title={t.editUser} busy={form.saving.locked} />
      <SureFields of={form.saving} work={form.work}>
        <div className={styles.who}>
          <Tap
            className={styles.photo}
            style={{ color: inkOf(tone), backgroundColor: fillOf(tone) }}
            aria-label={t.profilePhoto}
            testId="user-photo"
            onTap={pickPhoto}
          >
            {photo ? <PhotoThumb photo={photo.photo} /> : userInitials(form)}
            <CameraIcon width={18} />
          </Tap>
          <p>{`${firstName} ${lastName}`.trim() || t.enterNameBelow}</p>
        </div>
        <UserFields form={form} info={t.usernameStays} />
      </SureFields>
      <section className={styles.box}>
        <h3>{t.accountInformation}</h3>
        <KeyValue label={t.username} value={user.username} />
        <KeyValue line label={t.userId} value={`${user.id.slice(0, 8)}...`} />
        {user.createdAt && <KeyValue line label={t.created} value={createdText(user)} />}
      </section>
      <p className={styles.info}>
        <TouchIcon width={20} />
        {t.closeKeyboard}
      </p>
      <Foot form={form} label={t.updateUser} onSave={save} onCancel={onDone} />
    </div>
  )
})

interface FootProps {
  form: UserFormState
  label: string
  /**
   * The result is unknown because both sheets pass an async save, whose promise carries no value
   * to use.
   */
  onSave: () => unknown
  onCancel: () => void
}

/**
 * An observer of its own, so it follows saving and wrong even when the sheet around it doesn't
 * redraw.
 */
const Foot = observer(function Foot({ form, label, onSave, onCancel }: FootProps) {
  const common = useTexts(commonTexts)
  const bhasha = useApp().get(Bhasha)
  const { saving, wrong } = form
  // Cancel has no handler while a save runs or once it is done, so it can't close the sheet ahead
  // of the success message. In the other states, 'unknown' among them, it works.
  const isFree = saving.state !== 'saving' && saving.state !== 'saved'
  return (
    <SureRow>
      <CustomButton kind="outlined" label={common.cancel} minHeight={54} onTap={isFree ? onCancel : undefined} />
      <SureButton
        of={saving}
        label={label}
        wrong={wrong}
        refused={(refusal) => wrongWithMember(bhasha, refusal)}
        testId="user-save"
        errorTestId="user-error"
        onSave={onSave}
      />
    </SureRow>
  )
})
