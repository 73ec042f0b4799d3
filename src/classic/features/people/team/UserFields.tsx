import { observer } from 'mobx-react-lite'
import { SmartEmailInput } from '#classic/kit/controls/SmartEmailInput.tsx'
import { SmartPhoneInput } from '#classic/kit/controls/SmartPhoneInput.tsx'
import { RowCard } from '#classic/kit/layout/RowCard.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { ShopSelector } from '#classic/kit/pick/ShopSelector.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { MemberShops } from '#features/people/team/MemberShops.tsx'
import { FieldGroup } from '#kit/controls/ChoiceField.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { CloseIcon, InfoIcon, NextIcon, PersonIcon, RupeeIcon, UploadFileIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { UserFormState } from './UserFormState.ts'
import { isWholeName, MOST_CERTIFICATE_BYTES, nameProblem, sizeText, tooLargeText } from './userFieldRules.ts'
import { roleWords } from './userLook.ts'
import styles from './users.module.css'

const SHOP_IDS = { one: 'user-shop-', many: 'user-shops-' }
const icon = (Icon: typeof InfoIcon) => <Icon width={20} height={20} aria-hidden="true" />

async function pickCertificate(app: App, form: UserFormState) {
  const certificate = await pickImage(app, { quality: 95 })
  if (!certificate) return
  const { size } = certificate.photo
  if (size > MOST_CERTIFICATE_BYTES)
    return SnackbarHelper.showError(tooLargeText(size, form.member ? 'Selected' : 'Selected file'), 4000)
  form.change({ certificate })
  if (!form.member) SnackbarHelper.showSuccess(`Certificate selected (${sizeText(size)})`, 2000)
}

/** What is asked of a new user and of one that is changed. */
export const UserFields = observer(function UserFields({ form, info }: { form: UserFormState; info: string }) {
  const { member, place, isActive } = form
  const pickRole = async () => {
    const options = form.roles.map((role) => ({ value: role, label: roleWords(role), testId: `user-role-${role}` }))
    const role = await choose({ title: 'Role', options, selected: place.role })
    if (role) place.setRole(role)
  }
  const name = (field: 'firstName' | 'lastName', label: string) => (
    <CustomTextField
      label={label}
      value={form[field]}
      error={form[field] === member?.[field] ? undefined : nameProblem(form[field])}
      isGood={isWholeName(form[field])}
      icon={icon(PersonIcon)}
      enterKey="next"
      autoCapitalize="words"
      testId={`user-${field}`}
      onChange={(text) => form.change({ [field]: text })}
    />
  )
  return (
    <>
      <p className={styles.info}>
        {icon(InfoIcon)}
        {info}
      </p>
      <SmartPhoneInput
        label="Phone Number (Required)"
        hint="Enter phone number"
        value={form.phone}
        testId="user-phone"
        onChange={form.setPhone}
        onCheckAvailability={form.checkPhone}
      />
      {member?.phone && !form.phone && (
        <Strip tone="plain" icon={icon(InfoIcon)} testId="user-phone-stays">
          {member.phone} stays unless you enter another number
        </Strip>
      )}
      <FieldGroup label="Personal Information">
        <SideBySide min={150}>
          {name('firstName', 'First Name (Required)')}
          {name('lastName', 'Last Name (Required)')}
        </SideBySide>
      </FieldGroup>
      <SmartEmailInput
        label="Email (Optional)"
        hint="Enter email address (optional)"
        value={form.email}
        testId="user-email"
        onChange={(email) => form.change({ email })}
        onCheckAvailability={form.checkEmail}
      />
      <FieldGroup label="Role & Status">
        <PickField
          look="older"
          label="Role"
          hint="Select user role"
          value={roleWords(place.role)}
          testId="user-role"
          onTap={pickRole}
        />
      </FieldGroup>
      {place.role === 'executive' && <MemberShops form={place} disabled={false} testIds={SHOP_IDS} />}
      {place.role === 'salesman' && <SalesmanFields form={form} />}
      <FieldGroup label="Compensation (Optional)">
        <CustomTextField
          label="Monthly Salary"
          hint="Enter monthly salary (optional)"
          keyboard="decimal"
          filter="plainRupees"
          enterKey="done"
          icon={icon(RupeeIcon)}
          value={form.salary}
          testId="user-salary"
          onChange={(salary) => form.change({ salary })}
        />
      </FieldGroup>
      <FieldGroup label="Account Status">
        <SwitchRow
          label={member && !isActive ? 'Inactive' : 'Active'}
          sub={member && !isActive ? 'User cannot login to the system' : 'User can login and access the system'}
          isOn={isActive}
          testId="user-active"
          onChange={(isActive) => form.change({ isActive })}
        />
      </FieldGroup>
    </>
  )
})

const SalesmanFields = observer(function SalesmanFields({ form }: { form: UserFormState }) {
  const app = useApp()
  const { shops } = app.get(ShopSelectionProvider)
  const { place, certificate } = form
  return (
    <FieldGroup label="Salesman Details">
      <div className={styles.fields}>
        <p>Shop (Required)</p>
        <ShopSelector
          shop={shops.find(({ id }) => id === place.shopId)}
          testId="user-shop"
          onPick={({ id }) => place.setShop(id)}
        />
        <RowCard
          pad="4px 4px 4px 12px"
          lead={icon(UploadFileIcon)}
          title={certificate ? 'Certificate Selected' : 'Upload Certificate (Optional)'}
          sub={certificate ? certificate.path.split('/').at(-1) : 'Attach salesman certificate or ID'}
          trail={certificate ? undefined : icon(NextIcon)}
          testId="user-certificate"
          onTap={() => pickCertificate(app, form)}
          beside={
            certificate && (
              <IconButton
                label="Remove certificate"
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
