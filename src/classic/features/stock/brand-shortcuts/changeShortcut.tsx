/*
 * Changes or removes a shortcut through dialogs on pageStack. An edit isn't an update in place:
 * EditShortcut adds a shortcut with the new text, and editShortcut then removes the old one. The
 * SureSave is made outside each dialog and passed in, so its state can still be read once the
 * dialog is gone, however it was closed.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { ShortcutButtons } from '#classic/kit/pick/ShortcutButtons.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { BrandAlias } from '#data/stock/brands/BrandAlias.ts'
import { BrandAliasService, isSameText } from '#data/stock/brands/BrandAliasService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { shortcutTexts } from './texts/index.ts'

interface Given {
  readonly alias: BrandAlias
  /** The ids of all that are in the list. */
  readonly known: readonly string[]
}

/**
 * A close without an end means that the dialog was left with nothing certain; what may have
 * happened is then read from `saving`.
 */
interface DialogProps<End = true> {
  saving: SureSave
  close: (end?: End) => void
}

/** Whether the list may be another one now: what nobody knows of may have arrived, too. */
const mayHaveChanged = ({ state }: SureSave) => state !== 'idle'

/** "remove": it was wrong altogether. */
type EditEnd = 'added' | 'remove'

/** Answers whether the list has to be loaded anew. */
export async function editShortcut(app: App, given: Given): Promise<boolean> {
  const t = app.get(Bhasha).of(shortcutTexts)
  const saving = new SureSave(app)
  const end = await pageStack.push<EditEnd>({
    as: 'dialog',
    shape: { label: t.editText },
    content: (close) => <EditShortcut {...given} saving={saving} close={close} />,
  })
  // Asks once more before removing, and the answer of that question stands for the whole edit.
  if (end === 'remove') return removeShortcut(app, given.alias)
  // Left without an end: if `saving` is still idle, nothing was tried; otherwise an add may have
  // gone through unseen, and the list has to be loaded to find out.
  if (end !== 'added') return mayHaveChanged(saving)
  // The old one goes last: until the new one is there, it is what the registers are read by.
  const removed = await app.get(BrandAliasService).remove(new SureSave(app), given.alias)
  // Only 'saved' means that the old text is gone. Another truthy answer brings the warning, which
  // names the old text because it may now stand beside the new one.
  if (removed === 'saved') SnackbarHelper.showSuccess(t.updated)
  else if (removed) {
    const { aliasName } = given.alias
    SnackbarHelper.showWarning(t.oldStays(aliasName), 8000)
  }
  // True however the removal went, as the new shortcut has been added by now.
  return true
}

const EditShortcut = observer(function EditShortcut({ alias, known, saving, close }: Given & DialogProps<EditEnd>) {
  const t = useTexts(shortcutTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const [typed, type] = useState(alias.aliasName)
  const work = useWork(() => ({ typed }))
  const save = async () => {
    const text = typed.trim()
    const { productId, shopId } = alias
    // Without this check, an unchanged text would be added again and the old one then removed. An
    // empty field counts as leaving, too.
    if (!text || isSameText(text, alias.aliasName)) return close()
    // The new shortcut takes over product and shop from the old one, so an alias without a product
    // has nothing to hand on.
    if (!productId) {
      SnackbarHelper.showError(t.noProduct)
      return close()
    }
    // With any answer but 'saved' the dialog stays open, and ShortcutButtons shows where `saving`
    // stands.
    if ((await app.get(BrandAliasService).add(saving, { text, productId, shopId }, known)) === 'saved') close('added')
  }
  // While `saving` is locked the remove button has no onTap, so a removal can't begin beside an
  // add that is still open.
  return (
    <DialogFrame title={t.editText}>
      <SureFields of={saving} work={work}>
        <CustomTextField
          label={t.text}
          isLabelHidden
          hint={t.example}
          autoFocus
          value={typed}
          testId="shortcut-text"
          onChange={type}
        />
      </SureFields>
      <ShortcutButtons
        of={saving}
        label={older.save}
        refused={t.notSaved}
        unsafe={t.unsafe}
        onSave={save}
        onCancel={close}
      />
      <CustomButton
        kind="text"
        danger
        label={common.remove}
        testId="shortcut-remove"
        onTap={saving.locked ? undefined : () => close('remove')}
      />
    </DialogFrame>
  )
})

/** Answers whether the list has to be loaded anew. */
export async function removeShortcut(app: App, alias: BrandAlias): Promise<boolean> {
  const t = app.get(Bhasha).of(shortcutTexts)
  const saving = new SureSave(app)
  const isGone = await pageStack.push<true>({
    as: 'dialog',
    shape: { label: t.askRemove },
    content: (close) => <RemoveShortcut alias={alias} saving={saving} close={close} />,
  })
  if (isGone) SnackbarHelper.showSuccess(t.removed)
  // Goes by `saving` and not by isGone: a removal that got no clear answer closes without true,
  // yet may have been done.
  return mayHaveChanged(saving)
}

const RemoveShortcut = observer(function RemoveShortcut({ alias, saving, close }: Pick<Given, 'alias'> & DialogProps) {
  const t = useTexts(shortcutTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const remove = async () => {
    // Closing with true is what brings up the success message in removeShortcut.
    if ((await app.get(BrandAliasService).remove(saving, alias)) === 'saved') close(true)
  }
  return (
    <DialogFrame title={t.askRemove}>
      <p>
        "{alias.aliasName}" → {alias.canonicalBrandName}
      </p>
      <p>{t.removeExplained}</p>
      <ShortcutButtons
        of={saving}
        label={common.remove}
        danger
        refused={t.notRemoved}
        onSave={remove}
        onCancel={close}
      />
    </DialogFrame>
  )
})
