import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { BrandAlias } from '#classic/data/stock/brands/BrandAlias.ts'
import { BrandAliasService, isSameText } from '#classic/data/stock/brands/BrandAliasService.ts'
import { ShortcutButtons } from '#classic/kit/pick/ShortcutButtons.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useApp } from '#l10n/useApp.ts'

interface Given {
  readonly alias: BrandAlias
  /** The ids of all that are in the list. */
  readonly known: readonly string[]
}

interface DialogProps {
  saving: SureSave
  close: (isDone?: true) => void
}

/** Whether the list may be another one now: what nobody knows of may have arrived, too. */
const mayHaveChanged = ({ state }: SureSave) => state !== 'idle'

/** Answers whether the list has to be loaded anew. */
export async function editShortcut(app: App, given: Given): Promise<boolean> {
  const saving = new SureSave(app, undefined)
  const isAdded = await pageStack.push<true>({
    as: 'dialog',
    shape: { label: 'Edit shortcut text' },
    content: (close) => <EditShortcut {...given} saving={saving} close={close} />,
  })
  if (!isAdded) return mayHaveChanged(saving)
  // The old one goes last: until the new one is there, it is what the registers are read by.
  const end = await app.get(BrandAliasService).remove(new SureSave(app, undefined), given.alias)
  if (end === 'saved') SnackbarHelper.showSuccess('Shortcut updated')
  else if (end) {
    const { aliasName } = given.alias
    SnackbarHelper.showWarning(`The new shortcut is saved, but "${aliasName}" could not be removed.`, 8000)
  }
  return true
}

const EditShortcut = observer(function EditShortcut({ alias, known, saving, close }: Given & DialogProps) {
  const app = useApp()
  const [typed, type] = useState(alias.aliasName)
  const save = async () => {
    const text = typed.trim()
    const { productId, shopId } = alias
    if (!text || isSameText(text, alias.aliasName)) return close()
    if (!productId) {
      SnackbarHelper.showError('This shortcut has no linked product — re-add it manually.')
      return close()
    }
    if ((await app.get(BrandAliasService).add(saving, { text, productId, shopId }, known)) === 'saved') close(true)
  }
  return (
    <DialogFrame look="older" title="Edit shortcut text">
      <SureFields of={saving}>
        <CustomTextField
          label="Shortcut text"
          isLabelHidden
          hint="e.g. MCD"
          autoFocus
          value={typed}
          testId="shortcut-text"
          onChange={type}
        />
      </SureFields>
      <ShortcutButtons
        of={saving}
        label="Save"
        refused="Failed to save edited shortcut"
        unsafe="Shortcut not saved — failed safety check"
        onSave={save}
        onCancel={close}
      />
    </DialogFrame>
  )
})

/** Answers whether the list has to be loaded anew. */
export async function removeShortcut(app: App, alias: BrandAlias): Promise<boolean> {
  const saving = new SureSave(app, undefined)
  const isGone = await pageStack.push<true>({
    as: 'dialog',
    shape: { label: 'Remove shortcut?' },
    content: (close) => <RemoveShortcut alias={alias} saving={saving} close={close} />,
  })
  if (isGone) SnackbarHelper.showSuccess('Shortcut removed')
  return mayHaveChanged(saving)
}

const RemoveShortcut = observer(function RemoveShortcut({ alias, saving, close }: Pick<Given, 'alias'> & DialogProps) {
  const app = useApp()
  const remove = async () => {
    if ((await app.get(BrandAliasService).remove(saving, alias)) === 'saved') close(true)
  }
  return (
    <DialogFrame look="older" title="Remove shortcut?">
      <p>
        "{alias.aliasName}" → {alias.canonicalBrandName}
      </p>
      <p>Smart Sale + Stock Setup will stop using this mapping immediately.</p>
      <ShortcutButtons
        of={saving}
        label="Remove"
        danger
        refused="Failed to remove shortcut"
        onSave={remove}
        onCancel={close}
      />
    </DialogFrame>
  )
})
