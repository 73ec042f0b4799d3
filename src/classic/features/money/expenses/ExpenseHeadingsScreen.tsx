/*
 * Lists the headings under which expenses are booked, the built-in ones first and then the firm's
 * own. Each can be switched on or off, but only the firm's own can be renamed or deleted. The
 * provider holds the headings and makes the changes; this screen asks for names and confirmation
 * and reports the outcome. Adding and renaming share one dialog, which hands back a trimmed name
 * or nothing.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { type ExpenseHeader, ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { headingName } from '#data/money/expenses/headings/headingName.ts'
import { headingTexts } from '#data/money/expenses/headings/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { AddIcon, AppsIcon, DeleteIcon, EditIcon, InfoIcon, ReceiptIcon, RefreshIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { moneyTexts } from '../texts/index.ts'
import styles from './headings.module.css'

/**
 * How long each message on this screen stays, in milliseconds.
 */
const MS = 4000

/**
 * Adding and renaming both answer with a yes or no, and a no is told as a name that is already
 * taken.
 */
const tell = (isDone: boolean, done: string, taken: string) =>
  isDone ? SnackbarHelper.showSuccess(done, MS) : SnackbarHelper.showError(taken, MS)

/** What the firm pays out of its tills for. */
export default observer(function ExpenseHeadingsScreen({ close }: ScreenProps<object>) {
  const t = useTexts(moneyTexts)
  const common = useTexts(commonTexts)
  const headings = useApp().get(ExpenseHeaderProvider)
  // Closing the dialog gives no name; then nothing is added and nothing is told.
  const add = async () => {
    const name = await askName({ title: t.addHeading, yes: common.add })
    if (name) tell(headings.addHeader(name), t.headingAdded, t.headingTaken)
  }
  // Both lists come from the same headings by opposite tests, so each heading stands in exactly
  // one of them, in the provider's order.
  const own = headings.headers.filter(({ isDefault }) => !isDefault)
  const builtIn = headings.headers.filter(({ isDefault }) => isDefault)
  return (
    <Page
      pad="16px 16px 96px"
      title={t.headings}
      onBack={close}
      actions={<IconButton label={common.refresh} icon={<RefreshIcon />} onTap={headings.load} />}
    >
      <div className={styles.headings}>
        <Strip tone="guess" icon={<InfoIcon />}>
          {t.headingsExplained}
        </Strip>
        <Heading title={t.defaultHeadings} count={builtIn.length} />
        {builtIn.map((header) => (
          <Header key={header.id} of={header} />
        ))}
        <Heading title={t.ownHeadings} count={own.length} />
        {own.length === 0 && <StateView title={t.noOwnHeadings} text={t.addOwnHint} />}
        {own.map((header) => (
          <Header key={header.id} of={header} />
        ))}
      </div>
      <ModernFAB label={t.addOwn} icon={<AddIcon />} testId="heading-add" onTap={add} />
    </Page>
  )
})

/**
 * The count is passed in and also shown when it is 0, as for a firm without headings of its own.
 */
const Heading = ({ title, count }: { title: string; count: number }) => (
  <h2 className={styles.title}>
    {title} <Tag label={String(count)} ink="var(--ink-soft)" fill="var(--container)" />
  </h2>
)

/**
 * One heading with its switch. The pencil and the bin are drawn only where `isDefault` is false,
 * so the two functions below run only for the firm's own headings.
 */
function Header({ of: header }: { of: ExpenseHeader }) {
  const { id, name, isActive, isDefault } = header
  const names = useTexts(headingTexts)
  const t = useTexts(moneyTexts)
  const older = useTexts(olderTexts)
  const headings = useApp().get(ExpenseHeaderProvider)
  const rename = async () => {
    // The dialog starts with the stored name, while the row shows what `headingName` makes of the
    // heading.
    const typed = await askName({ title: t.editHeading, yes: older.save, name })
    // The heading is found by its id, so it stays the same one under its new name.
    if (typed) tell(headings.renameHeader(id, typed), t.headingUpdated, t.headingTaken)
  }
  const remove = async () => {
    // Nothing is removed before the user has agreed; closing the question leaves the heading as it
    // is.
    const isSure = await confirm({
      title: t.askDeleteHeading,
      text: t.deleteHeadingExplained(name),
      yes: older.delete,
      danger: true,
      yesTestId: 'heading-delete-yes',
    })
    if (!isSure) return
    headings.removeHeader(id)
    SnackbarHelper.showSuccess(t.headingDeleted, MS)
  }
  // The icon tells built-in headings from own ones. Its colour, further down, tells whether the
  // heading is switched on.
  const Icon = isDefault ? ReceiptIcon : AppsIcon
  return (
    <Card pad={0}>
      <div className={styles.heading}>
        <SwitchRow
          icon={
            <IconBox
              icon={<Icon width={20} />}
              {...(isActive && { tone: 'var(--accent)', fill: 'var(--accent-wash)' })}
            />
          }
          label={headingName(names, header)}
          sub={isDefault ? t.default : t.custom}
          isOn={isActive}
          testId={`heading-${id}`}
          onChange={(isOn) => headings.setActive(id, isOn)}
        />
        {!isDefault && (
          <>
            <IconButton
              label={t.editNamed(name)}
              icon={<EditIcon width={22} />}
              testId="heading-rename"
              onTap={rename}
            />
            <IconButton
              label={t.deleteNamed(name)}
              tone="var(--red-deep)"
              icon={<DeleteIcon width={22} />}
              testId="heading-remove"
              onTap={remove}
            />
          </>
        )}
      </div>
    </Card>
  )
}

interface AskedName {
  readonly title: string
  readonly yes: string
  /**
   * Given for a rename and left out for a new heading, where the field starts empty.
   */
  readonly name?: string
}

/** undefined: closed without one. */
const askName = (asked: AskedName): Promise<string | undefined> =>
  pageStack.push<string>({
    as: 'dialog',
    shape: { label: asked.title, look: 'older' },
    // The dialog gets the `close` of the page stack, and what it passes to it becomes the result
    // of `askName`.
    content: (close) => <NameDialog {...asked} close={close} />,
  })

function NameDialog({ title, yes, name = '', close }: AskedName & { close: (name?: string) => void }) {
  const t = useTexts(moneyTexts)
  const common = useTexts(commonTexts)
  // The given name is only the start value; from then on the text lives in the dialog until it is
  // closed with it.
  const [typed, type] = useState(name)
  // Set only by a failed attempt to save, so nobody sees an error before trying.
  const [error, setError] = useState('')
  const done = () => {
    // Spaces around the name don't count: " Tea " has 3 letters and closes with "Tea", " T " has 1
    // and is too short, and spaces alone count as no name.
    const { length } = typed.trim()
    // The return keeps an accepted name from reaching the error below.
    if (length > 1) return close(typed.trim())
    setError(length === 0 ? t.enterName : t.nameTooShort)
  }
  return (
    <DialogFrame title={title}>
      <CustomTextField
        label={title}
        isLabelHidden
        hint={t.headingHint}
        autoCapitalize="words"
        autoFocus
        enterKey="done"
        value={typed}
        error={error}
        testId="heading-name"
        onChange={type}
        onSubmit={done}
      />
      <SideBySide min={100}>
        <CustomButton kind="text" label={common.cancel} onTap={close} />
        <CustomButton label={yes} testId="heading-save" onTap={done} />
      </SideBySide>
    </DialogFrame>
  )
}
