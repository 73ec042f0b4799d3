import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { BrandAliasService } from '#classic/data/stock/brands/BrandAliasService.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './askNewShortcut.module.css'
import { ShortcutButtons } from './ShortcutButtons.tsx'

interface Given {
  readonly product: { readonly id: string; readonly name: string; readonly detail?: string | undefined }
  /** Missing where no shop is chosen: then it can only hold for all. */
  readonly shop?: Pick<Shop, 'id' | 'name'> | undefined
  /** The ids of the shortcuts that are there already. */
  readonly known: readonly string[]
}

/** Asks what the registers call a product, and tells it to the server. Answers true once it is there. */
export const askNewShortcut = (given: Given): Promise<true | undefined> =>
  pageStack.push<true>({
    as: 'dialog',
    shape: { label: 'Add shortcut' },
    content: (close) => <NewShortcut {...given} close={close} />,
  })

const SHORTEST = 2

const NewShortcut = observer(function NewShortcut({
  product,
  shop,
  known,
  close,
}: Given & { close: (isAdded?: true) => void }) {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app, undefined))
  const [typed, type] = useState('')
  const [isForAll, setForAll] = useState(!shop)
  const text = typed.trim()
  const save = async () => {
    const alias = { text, productId: product.id, shopId: isForAll ? undefined : shop?.id }
    if ((await app.get(BrandAliasService).add(saving, alias, known)) === 'saved') close(true)
  }
  return (
    <DialogFrame look="older" title="Add shortcut">
      <p className={styles.about}>
        <b>For: {product.name}</b>
        {product.detail && <span>{product.detail}</span>}
      </p>
      <SureFields of={saving}>
        <CustomTextField
          label="Shortcut text (what operators write)"
          hint="e.g. MCD"
          autoFocus
          value={typed}
          testId="shortcut-text"
          onChange={type}
        />
        <fieldset>
          <legend className={styles.legend}>Apply to</legend>
          <PickLine
            group="shortcut-scope"
            title={shop?.name ? `This shop (${shop.name})` : 'This shop'}
            isPicked={!isForAll}
            disabled={!shop}
            testId="shortcut-shop"
            onPick={() => setForAll(false)}
          />
          <PickLine
            group="shortcut-scope"
            title="All shops in tenant"
            isPicked={isForAll}
            testId="shortcut-tenant"
            onPick={() => setForAll(true)}
          />
        </fieldset>
      </SureFields>
      <ShortcutButtons
        of={saving}
        label="Save shortcut"
        refused="Failed to add shortcut"
        unsafe="Shortcut not added — failed safety check"
        onSave={text.length >= SHORTEST ? save : undefined}
        onCancel={close}
      />
    </DialogFrame>
  )
})
