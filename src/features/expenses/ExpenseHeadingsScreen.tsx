/*
 * Lets the user add, rename, switch on or off and remove the headings of expenses. All changes go
 * through ExpenseHeaderProvider, whose list is drawn here; the screen itself holds only the name
 * being typed. Adding and renaming can be refused and say how they went, while switching and
 * removing say nothing.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { type ExpenseHeader, ExpenseHeaderProvider } from '#data/expenses/ExpenseHeaderProvider.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { DeleteIcon, EditIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { askReason } from '#kit/stack/askReason.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { SnackbarHelper } from '#kit/stack/SnackbarHelper.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './headings.module.css'

/**
 * Both callers pass on the provider's yes or no, and a no is told as a name that is taken already.
 */
const tell = (isDone: boolean, done: string) =>
  isDone ? SnackbarHelper.showSuccess(done) : SnackbarHelper.showError('Header with this name already exists')

/** What the firm pays out of its tills for. */
export default observer(function ExpenseHeadingsScreen({ close }: ScreenProps<object>) {
  const headings = useApp().get(ExpenseHeaderProvider)
  const [name, setName] = useState('')
  // The field is emptied only after success, so a refused name stays there to be corrected.
  const add = () => {
    const isAdded = headings.addHeader(name)
    tell(isAdded, 'Header added')
    if (isAdded) setName('')
  }
  // Named `before` because `name` is the text in the field for new headings. The dialog starts
  // with the old name, so a small correction needn't be typed from scratch.
  const rename = async ({ id, name: before }: ExpenseHeader) => {
    const typed = await askReason({
      title: 'Rename header',
      label: 'Name',
      typed: before,
      required: true,
      yes: 'Save',
      no: 'Cancel',
      fieldTestId: 'heading-new-name',
      yesTestId: 'heading-save',
    })
    // Without a typed name, as after cancelling, nothing is changed and no message appears.
    if (typed) tell(headings.renameHeader(id, typed), 'Header updated')
  }
  // Here `name` is that of the heading and hides the field's text. Nothing is removed until the
  // question is answered with yes.
  const remove = async ({ id, name }: ExpenseHeader) => {
    const isSure = await confirm({ title: `Remove "${name}"?`, yes: 'Remove', no: 'Cancel', danger: true })
    if (isSure) headings.removeHeader(id)
  }
  // Default headings get the switch alone: they can be turned off, but not renamed or removed
  // here. The button for adding has no action while the name is empty or only spaces.
  return (
    <Page
      look="older"
      top={<CustomAppBar title="Expense Headers" onBack={() => close()} />}
      bottom={
        <PageFoot>
          <CustomTextField label="New header" value={name} testId="heading-name" onChange={setName} onSubmit={add} />
          <Button look="older" label="Add Header" testId="heading-add" onTap={name.trim() ? add : undefined} />
        </PageFoot>
      }
    >
      <ul className={styles.headings}>
        {headings.headers.map((header) => (
          <li key={header.id}>
            <SwitchRow
              label={header.name}
              isOn={header.isActive}
              testId={`heading-${header.id}`}
              onChange={(isOn) => headings.setActive(header.id, isOn)}
            />
            {!header.isDefault && (
              <>
                <IconButton
                  label={`Rename ${header.name}`}
                  icon={<EditIcon width={22} height={22} aria-hidden="true" />}
                  testId="heading-rename"
                  onTap={() => rename(header)}
                />
                <IconButton
                  label={`Remove ${header.name}`}
                  icon={<DeleteIcon width={22} height={22} aria-hidden="true" />}
                  testId="heading-remove"
                  onTap={() => remove(header)}
                />
              </>
            )}
          </li>
        ))}
      </ul>
    </Page>
  )
})
