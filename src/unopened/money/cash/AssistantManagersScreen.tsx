/*
 * Draws the staff page with fixed zero totals and its empty state, and opens a dialog from the
 * button below. The dialog keeps its typed fields to itself and answers only whether Add was
 * tapped. On a yes, the page tells him that assistant managers are made in the web administration;
 * nothing is sent from here.
 */
import { useState } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField, type FieldProps } from '#kit/controls/Field.tsx'
import { useTyped } from '#kit/forms/useTyped.ts'
import {
  AddPersonIcon,
  BadgeIcon,
  CallIcon,
  MailIcon,
  PersonIcon,
  RupeeIcon,
  SearchIcon,
  ShopIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { EmptyStateWidget } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { pageStack } from '#kit/stack/PageStack.ts'

/** They are made in the web administration, and the server tells the app of none. */
export default function AssistantManagers({ close }: ScreenProps<object>) {
  const [search, setSearch] = useState('')
  // Waits until the dialog is gone, so the message doesn't appear while it is still open.
  const add = async () => {
    const isAdded = await pageStack.push<true>({
      as: 'dialog',
      shape: { label: 'Add Assistant Manager', look: 'older' },
      // Whatever is passed to closeDialog becomes the answer of the push above.
      content: (closeDialog) => <AddDialog close={closeDialog} />,
    })
    // Shown as an error although he tapped Add, because nobody was added. Cancelling gives no true
    // and stays silent.
    if (isAdded) SnackbarHelper.showError('Yahan se add abhi nahi hota — Assistant Manager web-admin se banao', 4000)
  }
  return (
    <Page
      pad="16px 16px 96px"
      title="Assistant Managers"
      onBack={close}
      bottom={<ModernFAB label="Add Staff" icon={<AddPersonIcon />} testId="staff-add" onTap={add} />}
    >
      <CustomTextField
        label="Search managers..."
        isLabelHidden
        icon={<SearchIcon />}
        value={search}
        onChange={setSearch}
      />
      <Card pad={16} gap="12px 0">
        <SideBySide>
          <Stat as="hero" label="Total Staff" value="0" />
          <Stat as="hero" label="Monthly Payroll" value={formatRupees(0)} />
        </SideBySide>
      </Card>
      <EmptyStateWidget Icon={BadgeIcon} title="No Staff Members" message="Add your first assistant manager" />
    </Page>
  )
}

/**
 * In order: key, label, icon, keyboard. The keys must match those given to useTyped below. As
 * const keeps them as literal names, so that field accepts them, while satisfies still checks that
 * each keyboard is one the text field knows.
 */
const FIELDS = [
  ['name', 'Name', PersonIcon, 'text'],
  ['phone', 'Phone', CallIcon, 'tel'],
  ['email', 'Email', MailIcon, 'email'],
  ['shop', 'Shop/Location', ShopIcon, 'text'],
  ['salary', 'Monthly Salary', RupeeIcon, 'numeric'],
] as const satisfies readonly (readonly [string, string, unknown, FieldProps['keyboard']])[]

/**
 * True means that Add was tapped; closing without it means that he gave up.
 */
function AddDialog({ close }: { close: (isAdded?: true) => void }) {
  // Each field needs its starting text here, and the rows below find theirs by the key.
  const { field } = useTyped({ name: '', phone: '', email: '', shop: '', salary: '' })
  return (
    <DialogFrame title="Add Assistant Manager">
      {FIELDS.map(([name, label, Icon, keyboard]) => (
        <CustomTextField key={name} label={label} icon={<Icon />} keyboard={keyboard} {...field(name)} />
      ))}
      <SideBySide>
        <CustomButton kind="outlined" label="Cancel" onTap={close} />
        <CustomButton label="Add" testId="staff-add-yes" onTap={() => close(true)} />
      </SideBySide>
    </DialogFrame>
  )
}
