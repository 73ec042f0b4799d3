/*
 * Draws the fields that a new user and a changed one have in common. The values live in the
 * `UserFormState` that is passed in, or in its `place` for role and shops; each field writes
 * straight back there, and as observers the components draw again when it changes. The role
 * decides what else is asked: an executive gets a choice of shops, a salesman one shop and a
 * certificate. Saving isn't started here, but the phone and email fields get the form's checks for
 * whether an address or number is free.
 */
import { observer } from 'mobx-react-lite'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { SmartEmailInput } from '#classic/kit/controls/SmartEmailInput.tsx'
import { SmartPhoneInput } from '#classic/kit/controls/SmartPhoneInput.tsx'
import { RowCard } from '#classic/kit/layout/RowCard.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { ShopSelector } from '#classic/kit/pick/ShopSelector.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { fileSizeText } from '#data/chat/chat/attachedFile.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { FieldGroup } from '#kit/controls/ChoiceField.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { CloseIcon, InfoIcon, NextIcon, PersonIcon, RupeeIcon, UploadFileIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { MemberShops } from '#kit/people/MemberShops.tsx'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { choose } from '#kit/stack/choose.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import type { UserFormState } from './UserFormState.ts'
import { isWholeName, MOST_CERTIFICATE_BYTES, megabytes, nameProblem } from './userFieldRules.ts'
import styles from './users.module.css'

/**
 * Passed to `MemberShops` as its test ids, so tests of this form find the shops under names of
 * their own.
 */
const SHOP_IDS = { one: 'user-shop-', many: 'user-shops-' }
const icon = (Icon: typeof InfoIcon) => <Icon width={20} />

/**
 * Lets the user pick a certificate and puts it into the form. Runs on a tap, outside of drawing,
 * so it takes the texts from `Bhasha` and not from a hook. Where he picks nothing or the file is
 * too large, the certificate chosen before stays.
 */
async function pickCertificate(app: App, form: UserFormState) {
  const t = app.get(Bhasha).of(peopleTexts)
  const certificate = await pickImage(app, { quality: 95 })
  if (!certificate) return
  const { size } = certificate.photo
  // Checked before the form is touched. A file of exactly the limit still passes.
  if (size > MOST_CERTIFICATE_BYTES) return SnackbarHelper.showError(t.fileTooLarge(megabytes(size)), 4000)
  form.change({ certificate })
  // Said for a new user alone; for a member the row with the file's name has to do.
  if (!form.member) SnackbarHelper.showSuccess(t.certificateSelected(fileSizeText(size)), 2000)
}

/** What is asked of a new user and of one that is changed. */
export const UserFields = observer(function UserFields({ form, info }: { form: UserFormState; info: string }) {
  const t = useTexts(peopleTexts)
  const bhasha = useApp().get(Bhasha)
  const { member, place, isActive } = form
  // The options are made at the tap, from the roles that the form allows at that moment. Closed
  // without a choice, the role stays as it is.
  const pickRole = async () => {
    const options = form.roles.map((role) => ({
      value: role,
      label: roleLabel(bhasha, role),
      testId: `user-role-${role}`,
    }))
    const role = await choose({ title: t.role, options, selected: place.role })
    if (role) place.setRole(role)
  }
  // Called as a function and not used as a component: one defined in here would be a new component
  // at every draw, and React would mount the field anew, taking the focus from whoever types. A
  // name that is still the member's own gets no error, even if it breaks today's rule, so an old
  // entry isn't held against somebody who only changes the salary.
  const name = (field: 'firstName' | 'lastName', label: string) => (
    <CustomTextField
      label={label}
      value={form[field]}
      error={form[field] === member?.[field] ? undefined : nameProblem(t, form[field])}
      isGood={isWholeName(form[field])}
      icon={icon(PersonIcon)}
      autoCapitalize="words"
      testId={`user-${field}`}
      onChange={(text) => form.change({ [field]: text })}
    />
  )
  // An emptied phone doesn't take the member's number away: the form leaves a blank one out of the
  // request, and the strip says which number stays. The shop fields are there for two roles and go
  // when another one is picked, while what was chosen is held by the form.
  return (
    <>
      <p className={styles.info}>
        {icon(InfoIcon)}
        {info}
      </p>
      <SmartPhoneInput
        label={t.requiredPhone}
        hint={t.enterPhone}
        value={form.phone}
        testId="user-phone"
        onChange={form.setPhone}
        onCheckAvailability={form.checkPhone}
      />
      {member?.phone && !form.phone && (
        <Strip tone="plain" icon={icon(InfoIcon)} testId="user-phone-stays">
          {t.phoneStays(member.phone)}
        </Strip>
      )}
      <FieldGroup label={t.personalInformation}>
        <SideBySide min={150}>
          {name('firstName', t.firstName)}
          {name('lastName', t.lastName)}
        </SideBySide>
      </FieldGroup>
      <SmartEmailInput
        label={t.emailOptional}
        hint={t.enterEmail}
        value={form.email}
        testId="user-email"
        onChange={(email) => form.change({ email })}
        onCheckAvailability={form.checkEmail}
      />
      <FieldGroup label={t.roleAndStatus}>
        <PickField
          label={t.role}
          hint={t.selectRole}
          value={roleLabel(bhasha, place.role)}
          testId="user-role"
          onTap={pickRole}
        />
      </FieldGroup>
      {place.role === 'executive' && <MemberShops form={place} disabled={false} testIds={SHOP_IDS} />}
      {place.role === 'salesman' && <SalesmanFields form={form} />}
      <FieldGroup label={t.compensation}>
        <CustomTextField
          label={t.salary}
          hint={t.enterSalary}
          keyboard="decimal"
          filter="plainRupees"
          enterKey="done"
          icon={icon(RupeeIcon)}
          value={form.salary}
          testId="user-salary"
          onChange={(salary) => form.change({ salary })}
        />
      </FieldGroup>
      <FieldGroup label={t.accountStatus}>
        <SwitchRow
          label={member && !isActive ? t.mayNotLogIn : t.mayLogIn}
          sub={member && !isActive ? t.cannotLogIn : t.canLogIn}
          isOn={isActive}
          testId="user-active"
          onChange={(isActive) => form.change({ isActive })}
        />
      </FieldGroup>
    </>
  )
})

const SalesmanFields = observer(function SalesmanFields({ form }: { form: UserFormState }) {
  const t = useTexts(peopleTexts)
  const app = useApp()
  // The form's constructor starts the loading of the shops. Until they are there, `find` below
  // gives undefined, and the selector stands without a shop even if `place.shopId` is set.
  const { shops } = app.get(ShopSelectionProvider)
  const { place, certificate } = form
  // The row can be tapped with a certificate, too, and then replaces it. Of its path the last part
  // is shown: 'photos/a/paper.jpg' becomes 'paper.jpg'. The button to remove it sits beside the
  // row and not in it, and comes with the certificate.
  return (
    <FieldGroup label={t.salesmanDetails}>
      <div className={shared.stack14}>
        <p>{t.shopRequired}</p>
        <ShopSelector
          shop={shops.find(({ id }) => id === place.shopId)}
          testId="user-shop"
          onPick={({ id }) => place.setShop(id)}
        />
        <RowCard
          pad="4px 4px 4px 12px"
          lead={icon(UploadFileIcon)}
          title={certificate ? t.hasCertificate : t.uploadCertificate}
          sub={certificate ? certificate.path.split('/').at(-1) : t.certificateHint}
          trail={certificate ? undefined : icon(NextIcon)}
          testId="user-certificate"
          onTap={() => pickCertificate(app, form)}
          beside={
            certificate && (
              <IconButton
                label={t.removeCertificate}
                icon={icon(CloseIcon)}
                testId="user-certificate-remove"
                onTap={() => form.change({ certificate: undefined })}
              />
            )
          }
        />
      </div>
    </FieldGroup>
  )
})
